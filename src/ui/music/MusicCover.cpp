/*
 * Shows a picture from the cache, or a loading sign until it arrives. `Show` remembers the address
 * and asks the cache for it. When the cache reports that a download of this address is done or has
 * failed, the handler calls `Show` again and then tells the listeners of `came`.
 */
#include "ui/music/MusicCover.h"

#include "engine/Describe.h"
#include "ui/pictures/VelorCacheManager.h"

namespace veloria {

VELORIA_COMPONENT(MusicCover)

void MusicCover::Describe(Type& type) {
  VELORIA_FIELDS(MusicCover, coverImage, loading);
  VELORIA_OPTIONAL_FIELDS(MusicCover, came);
}

void MusicCover::Awake() {
  VelorCacheManager& cache = *VelorCacheManager::instance;
  for (auto* event : {&cache.OnDownloadDone, &cache.OnDownloadFailed}) {
    event->Add(*this, [this](const std::string& url) {
      // The events tell of any download, including one that this cover asked for before it was
      // given another address.
      if (url != imageUrl_) return;
      Show(url);
      came.Invoke();
    });
  }
}

void MusicCover::OnEnable() {
  // The address is empty until the first `Show`, so nothing is requested before then.
  if (!imageUrl_.empty()) Show(imageUrl_);
}

void MusicCover::Show(const std::string& imageUrl) {
  imageUrl_ = imageUrl;
  using Cache = VelorCacheManager;
  Picture picture;
  // Only a miss means that the picture is still on its way. In any other state an empty picture
  // leads to the icon below.
  const bool isComing =
      Cache::instance->GetTextureFromCache(imageUrl, Cache::ContentType::Image, picture) == Cache::CacheState::Miss;
  // If a song has no picture, shows the icon of a music note instead, because the song can still be played.
  if (!isComing) coverImage->picture = picture ? picture : Picture::Named("icons/music");
  coverImage->GetObject().SetActive(!isComing);
  loading->SetActive(isComing);
}

Picture MusicCover::Find(const std::string& imageUrl) {
  Picture picture;
  VelorCacheManager::instance->GetTextureFromCache(imageUrl, VelorCacheManager::ContentType::Image, picture);
  return picture;
}

}  // namespace veloria
