/*
 * Answers requests for pictures at once and loads what is missing in the background. A request
 * looks in the memory of `RemotePictures`, then among the failed addresses, and only then starts a
 * download. When that ends, the address leaves `downloading_` and an event tells listeners to ask
 * again.
 */
#include "ui/pictures/VelorCacheManager.h"

#include "base/Log.h"
#include "net/http/Outages.h"
#include "ui/pictures/RemotePictures.h"
#include "ui/pictures/TextureUtil.h"

namespace veloria {

VELORIA_COMPONENT(VelorCacheManager)

VelorCacheManager::CacheState VelorCacheManager::GetTextureFromCache(const std::string& url, ContentType contentType,
                                                                     Picture& texture) {
  texture = {};
  if (url.empty()) return CacheState::Invalid;
  texture = RemotePictures::Ensure().Find(url);
  if (texture) return CacheState::Hit;
  if (const auto failed = failed_.find(url); failed != failed_.end()) {
    texture = failed->second;
    return CacheState::Hit;
  }
  // The insertion fails while the address is already in the set, so repeated requests during a
  // download don't start another one.
  if (downloading_.insert(url).second) DownloadTexture(url, contentType);
  return CacheState::Miss;
}

void VelorCacheManager::DownloadTexture(const std::string& url, ContentType contentType) {
  RemotePictures::Ensure().Ask(url, TextureUtil::usualTimeout,
                               {[self = Ref(this)] { return static_cast<bool>(self); },
                                [this, url](const Picture&) {
                                  downloading_.erase(url);
                                  failed_.erase(url);
                                  OnDownloadDone.Invoke(url);
                                },
                                [this, url, contentType](const std::string& message) {
                                  log::Write(http::FailureLevel(), "VelorCache Err: " + message);
                                  // Done before the event is raised, so that a listener that asks
                                  // again at once can start a new download if there is no
                                  // replacement picture.
                                  downloading_.erase(url);
                                  if (contentType != ContentType::None) {
                                    failed_.try_emplace(url, notFound_[static_cast<int>(contentType)]);
                                  }
                                  OnDownloadFailed.Invoke(url);
                                }});
}

void VelorCacheManager::SetNotFoundImages(Picture notFoundImage, Picture notFoundVideo, Picture notFoundNews) {
  notFound_[static_cast<int>(ContentType::Image)] = std::move(notFoundImage);
  notFound_[static_cast<int>(ContentType::Video)] = std::move(notFoundVideo);
  notFound_[static_cast<int>(ContentType::News)] = std::move(notFoundNews);
}

void VelorCacheManager::ClearCaches() {
  RemotePictures::Ensure().FetchAnew();
  failed_.clear();
  downloading_.clear();
}

}  // namespace veloria
