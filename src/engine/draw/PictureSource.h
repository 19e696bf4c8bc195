#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "engine/draw/Picture.h"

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
  int edition = 0;        // grows when another picture takes its place

  // A round hole in a drawing, and what is seen through it.
  struct Window {
    std::shared_ptr<const PictureSource> seen;
    Rect rect;  // in the drawing's units, from its upper left
    float zoom = 1;
  };
  Window window;

  // Red, green, blue and alpha at this size. Any thread may call.
  std::vector<std::uint8_t> Render(int renderWidth, int renderHeight) const;
};

// A drawing with a round window, in its own units from its upper left, through which the middle of another picture is
// seen: at a zoom of 1 the whole width or height of it.
Picture WithWindow(const Picture& drawing, const Rect& window, const Picture& seen, float zoom = 1);

}  // namespace veloria
