#pragma once

#include <chrono>
#include <functional>
#include <stop_token>
#include <string>

#include "engine/draw/Picture.h"

namespace veloria {

// Pictures from addresses for code that shows them itself; RemoteImage is simpler where a widget does.
class TextureUtil {
 public:
  static constexpr std::chrono::seconds usualTimeout{60};

  // Calls one of the two in a later frame; neither once it is cancelled. `onError` gets "Timeout", "cant Load Texture"
  // for anything that isn't a picture, or what else went wrong. Both may be missing.
  static void DownloadTextureAsync(const std::string& url, std::chrono::milliseconds timeout,
                                   std::stop_token cancellation, std::function<void(const Picture&)> onDone,
                                   std::function<void(const std::string& message)> onError);

  // A picture of pixels as it is; a drawing as pixels.
  static Picture ToTexture2D(const Picture& picture);
  // A copy with pixels of its own.
  static Picture DeCompress(const Picture& picture);
};

}  // namespace veloria
