#pragma once

#include <set>

#include "engine/Component.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Event.h"

namespace veloria {

// What the cinema, the city's music and the gifts show from addresses. Callers show something else on a Miss and ask
// again when the download is done.
class VelorCacheManager : public Component {
 public:
  enum class ContentType { None, Image, Video, News };
  enum class CacheState { Invalid, Hit, Miss };

  static inline Ref<VelorCacheManager> Instance;  // the first one that woke

  Event<const std::string&> OnDownloadDone;  // the address; not told when it failed
  Event<const std::string&> OnDownloadFailed;

  // A Miss begins the download. After a failed one the picture is the one for missing content of that type, until the
  // caches are cleared; without a type the next question tries again.
  CacheState GetTextureFromCache(const std::string& url, ContentType contentType, Picture& texture);
  void SetNotFoundImages(Picture notFoundImage, Picture notFoundVideo, Picture notFoundNews);
  void ClearCaches();

  void Awake() override;

 private:
  void DownloadTexture(const std::string& url, ContentType contentType);

  std::map<std::string, Picture> failed_;  // what is shown in their place
  std::set<std::string> downloading_;
  Picture notFound_[4];  // by content type
};

}  // namespace veloria
