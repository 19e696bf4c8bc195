#pragma once

#include <map>
#include <set>

#include "engine/Component.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Event.h"

namespace veloria {

// Downloads pictures from web addresses, such as the covers of songs, and keeps them in memory. If a picture isn't
// there yet, the caller gets the result Miss, shows something else, and asks again when the download is done.
class VelorCacheManager : public Component {
 public:
  enum class ContentType { None, Image, Video, News };
  enum class CacheState { Invalid, Hit, Miss };

  static inline Ref<VelorCacheManager> instance;

  Event<const std::string&> OnDownloadDone;  // raised with the web address of a picture when its download is done
  Event<const std::string&> OnDownloadFailed;

  // Finds a picture by its web address. If it isn't in memory, its download begins, and the result is a Miss. After a
  // failed download, the result is the replacement picture for this type of content until the caches are cleared. With
  // the type None there is no replacement, and the next call tries the download again.
  CacheState GetTextureFromCache(const std::string& url, ContentType contentType, Picture& texture);
  void SetNotFoundImages(Picture notFoundImage, Picture notFoundVideo, Picture notFoundNews);
  void ClearCaches();

 private:
  void DownloadTexture(const std::string& url, ContentType contentType);

  // The addresses of failed downloads, with the pictures that are shown instead.
  std::map<std::string, Picture> failed_;
  std::set<std::string> downloading_;
  Picture notFound_[4];  // for each content type, the picture that is shown if a download has failed
};

}  // namespace veloria
