/*
 * Checks the file type before anything is decoded, then returns the picture as it is or renders it
 * anew so that its longer side has 1440 pixels.
 */
#include "ui/pictures/PictureFile.h"

#include <algorithm>

#include "base/Error.h"
#include "engine/draw/PictureSource.h"
#include "engine/draw/PixelFile.h"

namespace veloria {

namespace {

constexpr int longestSide = 1440;

}  // namespace

Picture DecodeDownloaded(std::string bytes, const std::string& name) {
  if (!IsPixelFile(bytes)) throw Error("neither a PNG nor a JPEG file");
  Picture picture = Picture::Decode(std::move(bytes), name);
  const PictureSource& whole = *picture.GetSource();
  const int longest = std::max(whole.width, whole.height);
  if (longest <= longestSide) return picture;
  // 4000 x 3000 becomes 1440 x 1080. For 1 x 5000 the division gives a width of 0, which is raised
  // to 1.
  const int width = std::max(1, whole.width * longestSide / longest);
  const int height = std::max(1, whole.height * longestSide / longest);
  return Picture::FromPixels(width, height, whole.Render(width, height), name);
}

}  // namespace veloria
