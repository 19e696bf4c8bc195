/*
 * Passes requests for pictures on to `RemotePictures`, with a stop token in place of its question
 * whether the picture is still wanted, and turns pictures into plain pixels.
 */
#include "ui/pictures/TextureUtil.h"

#include "engine/draw/PictureSource.h"
#include "ui/pictures/RemotePictures.h"

namespace veloria {

void TextureUtil::DownloadTextureAsync(const std::string& url, std::chrono::milliseconds timeout,
                                       std::stop_token cancellation, std::function<void(const Picture&)> onDone,
                                       std::function<void(const std::string& message)> onError) {
  RemotePictures::Ensure().Ask(url, timeout,
                               {[cancellation = std::move(cancellation)] { return !cancellation.stop_requested(); },
                                [onDone = std::move(onDone)](const Picture& picture) {
                                  // Calling an empty `std::function` throws, so a missing function
                                  // is skipped here.
                                  if (onDone) onDone(picture);
                                },
                                [onError = std::move(onError)](const std::string& message) {
                                  if (onError) onError(message);
                                }});
}

Picture TextureUtil::ToTexture2D(const Picture& picture) {
  // The check for an empty picture comes first, because the source is looked at only if there is a
  // picture. A source with `svg` text is a vector drawing and gets drawn into pixels.
  return !picture || picture.GetSource()->svg.empty() ? picture : DeCompress(picture);
}

Picture TextureUtil::DeCompress(const Picture& picture) {
  if (!picture) return {};
  const auto width = static_cast<int>(picture.Size().x);
  const auto height = static_cast<int>(picture.Size().y);
  return Picture::FromPixels(width, height, picture.Pixels(), picture.Name());
}

}  // namespace veloria
