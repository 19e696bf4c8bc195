#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/Math.h"

namespace veloria {

// What a picture is made of: a drawing, or pixels.
struct PictureSource {
  std::string name;
  Vec2 size;
  std::string svg;
  int width = 0;  // of the pixels
  int height = 0;
  std::vector<std::uint8_t> pixels;
  bool isOpaque = false;  // known of them
  int version = 0;        // grows when the pixels are replaced

  // Red, green, blue and alpha at this size. Any thread may call.
  std::vector<std::uint8_t> Render(int renderWidth, int renderHeight) const;
};

}  // namespace veloria
