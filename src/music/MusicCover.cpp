/*
 * Shows a cached picture at once, or the loading object until the cache manager reports the
 * download of the address that was asked for last.
 */
#include "music/MusicCover.h"

#include "engine/Describe.h"
#include "pictures/VelorCacheManager.h"

namespace veloria {

VELORIA_COMPONENT(MusicCover)

void MusicCover::Describe(Type& type) {
  VELORIA_FIELDS(MusicCover, coverImage, loading);
  VELORIA_OPTIONAL_FIELDS(MusicCover, came);
}

void MusicCover::Awake() {
  VelorCacheManager::Instance->OnDownloadDone.Add(*this, [this](const std::string& url) {
    // The event reports other downloads too, including a picture that a later Show has replaced.
    if (url != imageUrl_) return;
    Show(url);
    came.Invoke();
  });
}

void MusicCover::Show(const std::string& imageUrl) {
  // Kept even if the picture is found, because the download handler compares against it.
  imageUrl_ = imageUrl;
  const Picture picture = Find(imageUrl);
  if (picture) coverImage->picture = picture;
  coverImage->GetObject().SetActive(static_cast<bool>(picture));
  loading->SetActive(!picture);
}

Picture MusicCover::Find(const std::string& imageUrl) {
  Picture picture;
  VelorCacheManager::Instance->GetTextureFromCache(imageUrl, VelorCacheManager::ContentType::Image, picture);
  return picture;
}

}  // namespace veloria
