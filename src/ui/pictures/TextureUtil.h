#pragma once

#include <chrono>
#include <functional>
#include <stop_token>
#include <string>

#include "engine/draw/Picture.h"

namespace veloria {

// Downloads pictures for code that shows them itself. For an object that shows a picture, `RemoteImage` is simpler.
class TextureUtil {
 public:
  static constexpr std::chrono::seconds usualTimeout{60};

  // Downloads a picture, and calls one of the two functions in a later frame, or neither if the request was cancelled.
  // `onError` gets "Timeout", "cant Load Texture" if the file is no picture, or another message. Both functions may be
  // missing.
  static void DownloadTextureAsync(const std::string& url, std::chrono::milliseconds timeout,
                                   std::stop_token cancellation, std::function<void(const Picture&)> onDone,
                                   std::function<void(const std::string& message)> onError);

  // Turns a vector drawing into pixels. A picture that already consists of pixels stays as it is.
  static Picture ToTexture2D(const Picture& picture);
  // A copy of a picture that doesn't share its pixels with the original.
  static Picture DeCompress(const Picture& picture);
};

}  // namespace veloria
