#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "engine/draw/Picture.h"

namespace veloria {

// The content of a picture: a drawing, or pixels.
struct PictureSource {
  std::string name;
  Vec2 size;
  std::string svg;
  int width = 0;  // the number of pixels in a row
  int height = 0;
  std::vector<std::uint8_t> pixels;
  bool isOpaque = false;  // whether the pixels are known to be opaque
  int version = 0;        // a number that grows when the pixels are replaced
  int edition = 0;        // a number that grows when the picture is replaced by another one under the same name

  // A round hole in a drawing, through which another picture is seen.
  struct Window {
    std::shared_ptr<const PictureSource> seen;
    Rect rect;  // the position and size of the hole in the drawing's units, measured from the upper left
    float zoom = 1;
  };
  Window window;

  // Renders the picture in this size. Each pixel has red, green, blue and alpha. Any thread may call this.
  std::vector<std::uint8_t> Render(int renderWidth, int renderHeight) const;
};

// A drawing with a round window through which the middle of another picture is seen. The window is given in the
// drawing's units, measured from its upper left. At a zoom of 1 the other picture's whole width or height is seen.
Picture WithWindow(const Picture& drawing, const Rect& window, const Picture& seen, float zoom = 1);

}  // namespace veloria
