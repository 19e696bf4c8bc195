#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace veloria {

// What a PNG or JPEG file shows, upright: red, green, blue and alpha of each pixel.
struct PixelFile {
  int width = 0;
  int height = 0;
  std::vector<std::uint8_t> pixels;

  // Throws Error for all that can't be shown, also for a small file that would become a huge picture.
  static PixelFile Unpack(const std::string& bytes);
};

// Whether the bytes begin like such a file.
bool IsPixelFile(std::string_view bytes);

}  // namespace veloria
