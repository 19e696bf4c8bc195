/*
 * Takes a picture's size from its PNG or JPEG header, so that a file of another kind or with too
 * many pixels is refused before it is decoded. What passes is decoded, and drawn anew when its
 * longer side exceeds longestSide.
 */
#include "pictures/PictureFile.h"

#include "base/Error.h"
#include "engine/draw/PictureSource.h"

namespace veloria {

namespace {

constexpr int mostPixels = 4096 * 4096;
constexpr int longestSide = 1440;

struct PixelSize {
  int width = 0;
  int height = 0;
};

// Big-endian. The cap keeps four bytes with the top bit set from becoming a negative int.
int Number(std::string_view bytes, std::size_t at, int length) {
  std::uint32_t number = 0;
  for (int i = 0; i < length; ++i) number = number << 8 | static_cast<std::uint8_t>(bytes[at + i]);
  return static_cast<int>(std::min<std::uint32_t>(number, 1u << 30));
}

PixelSize SizeOfPng(std::string_view bytes) {
  return bytes.size() < 24 ? PixelSize() : PixelSize{Number(bytes, 16, 4), Number(bytes, 20, 4)};
}

// Goes from segment to segment until one that begins a frame.
PixelSize SizeOfJpeg(std::string_view bytes) {
  for (std::size_t at = 2; at + 9 < bytes.size();) {
    const auto marker = static_cast<std::uint8_t>(bytes[at + 1]);
    if (marker == 0xFF) {
      ++at;  // filling
      continue;
    }
    // C4, C8 and CC lie in this range but begin no frame.
    const bool isFrame = marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
    if (isFrame) return {Number(bytes, at + 7, 2), Number(bytes, at + 5, 2)};
    // The length counts its own two bytes but not the marker's. Even a length of 0 moves on, so
    // the loop ends.
    at += 2 + static_cast<std::size_t>(Number(bytes, at + 2, 2));
  }
  return {};
}

PixelSize SizeOf(std::string_view bytes) {
  if (bytes.starts_with("\x89PNG\r\n\x1A\n")) return SizeOfPng(bytes);
  if (bytes.starts_with("\xFF\xD8\xFF")) return SizeOfJpeg(bytes);
  return {};
}

}  // namespace

Picture DecodeDownloaded(std::string bytes, const std::string& name) {
  const PixelSize size = SizeOf(bytes);
  if (size.width <= 0 || size.height <= 0) throw Error("neither a PNG nor a JPEG file");
  // Divides, because width times height could overflow an int.
  if (size.width > mostPixels / size.height) throw Error("the picture is too large");
  Picture picture = Picture::Decode(std::move(bytes), name);
  const int longest = std::max(size.width, size.height);
  if (longest <= longestSide) return picture;
  // 4000 by 3000 becomes 1440 by 1080.
  const int width = std::max(1, size.width * longestSide / longest);
  const int height = std::max(1, size.height * longestSide / longest);
  return Picture::FromPixels(width, height, picture.GetSource()->Render(width, height), name);
}

}  // namespace veloria
