#pragma once

#include <set>

#include "engine/Component.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Event.h"

namespace veloria {

// Pictures from web addresses for the cinema, the music of cities, and gifts. If a picture is a Miss, the caller shows
// something else, and asks again when the download is done.
class VelorCacheManager : public Component {
 public:
  enum class ContentType { None, Image, Video, News };
  enum class CacheState { Invalid, Hit, Miss };

  static inline Ref<VelorCacheManager> Instance;  // the component that all others use

  Event<const std::string&> OnDownloadDone;  // tells the address; not called if the download has failed
  Event<const std::string&> OnDownloadFailed;

  // Finds a picture. A Miss begins its download. After a failed download the result is the replacement for missing
  // content of that type, until the caches are cleared. Without a type, the next call tries again.
  CacheState GetTextureFromCache(const std::string& url, ContentType contentType, Picture& texture);
  void SetNotFoundImages(Picture notFoundImage, Picture notFoundVideo, Picture notFoundNews);
  void ClearCaches();

  void Awake() override;

 private:
  void DownloadTexture(const std::string& url, ContentType contentType);

  std::map<std::string, Picture> failed_;  // addresses that have failed, with the pictures that replace them
  std::set<std::string> downloading_;
  Picture notFound_[4];  // by content type
};

}  // namespace veloria
