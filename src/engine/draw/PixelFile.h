#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace veloria {

// The picture in a PNG or JPEG file, upright: red, green, blue and alpha of each pixel.
struct PixelFile {
  int width = 0;
  int height = 0;
  std::vector<std::uint8_t> pixels;

  // Reads a PNG or JPEG file. Throws Error if the picture can't be shown. This includes small files that would unpack
  // to a huge picture.
  static PixelFile Unpack(const std::string& bytes);
};

// Whether these bytes begin like those of a PNG or JPEG file.
bool IsPixelFile(std::string_view bytes);

}  // namespace veloria
