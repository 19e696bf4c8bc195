#include "engine/draw/PixelFile.h"

#include <algorithm>
#include <cstdint>

#include "base/Error.h"

namespace veloria {

namespace {

constexpr int mostPixels = 4096 * 4096;
constexpr std::string_view pngStart = "\x89PNG\r\n\x1A\n";
constexpr std::string_view jpegStart = "\xFF\xD8\xFF";

struct PixelSize {
  int width = 0;
  int height = 0;
};

int Number(std::string_view bytes, std::size_t at, int length) {
  std::uint32_t number = 0;
  for (int i = 0; i < length; ++i) number = number << 8 | static_cast<std::uint8_t>(bytes[at + i]);
  return static_cast<int>(std::min<std::uint32_t>(number, 1u << 30));
}

// Goes from part to part until the one that ends the file.
PixelSize SizeOfPng(std::string_view bytes) {
  constexpr std::size_t frame = 12;  // a part's length, name and checksum
  for (std::size_t at = pngStart.size(); at + frame <= bytes.size();) {
    const std::size_t next = at + frame + static_cast<std::size_t>(Number(bytes, at, 4));
    if (next > bytes.size()) break;
    if (bytes.substr(at + 4, 4) == "IEND") {
      // The first part tells the size.
      return bytes.size() < 24 ? PixelSize() : PixelSize{Number(bytes, 16, 4), Number(bytes, 20, 4)};
    }
    at = next;
  }
  throw Error("the PNG file is cut off");
}

// Goes from segment to segment until one that begins a frame.
PixelSize SizeOfJpeg(std::string_view bytes) {
  for (std::size_t at = 2; at + 9 < bytes.size();) {
    const auto marker = static_cast<std::uint8_t>(bytes[at + 1]);
    if (marker == 0xFF) {
      ++at;  // filling
      continue;
    }
    const bool isFrame = marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
    if (isFrame) return {Number(bytes, at + 7, 2), Number(bytes, at + 5, 2)};
    at += 2 + static_cast<std::size_t>(Number(bytes, at + 2, 2));
  }
  return {};
}

PixelSize SizeOf(std::string_view bytes) {
  if (bytes.starts_with(pngStart)) return SizeOfPng(bytes);
  if (bytes.starts_with(jpegStart)) return SizeOfJpeg(bytes);
  return {};
}

}  // namespace

bool IsPixelFile(std::string_view bytes) { return bytes.starts_with(pngStart) || bytes.starts_with(jpegStart); }

void CheckPixelFile(std::string_view bytes) {
  const PixelSize size = SizeOf(bytes);
  if (size.width <= 0 || size.height <= 0) throw Error("neither a PNG nor a JPEG file");
  if (size.width > mostPixels / size.height) throw Error("the picture is too large");
}

}  // namespace veloria
