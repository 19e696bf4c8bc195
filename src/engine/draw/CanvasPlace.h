#pragma once

#include <array>

#include "engine/draw/Bounds.h"

namespace veloria {

// A part of a frame in pixels, counted from its upper left corner.
struct PixelBox {
  int left;
  int top;
  int right;
  int bottom;

  PixelBox Common(const PixelBox& other) const {
    return {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
            std::min(bottom, other.bottom)};
  }
  bool operator==(const PixelBox&) const = default;
};

// Tells where the canvas lies in the window: in its middle, on whole pixels, so that sharp edges stay sharp.
class CanvasPlace {
 public:
  CanvasPlace() = default;
  // `scale` is the number of pixels for a canvas unit.
  CanvasPlace(int width, int height, float scale);

  // The scale and the offset that convert canvas positions to those of OpenGL, where the frame's edges are at -1 and 1.
  // The frame's rows begin at the top.
  std::array<float, 4> View() const;
  // The pixels that an area of the canvas touches.
  PixelBox ToPixels(const Bounds& area) const;
  // The pixels whose centres lie in an area of the canvas: those that change when this area is drawn.
  PixelBox Covered(const Bounds& area) const;
  // The area of the canvas that is seen in these pixels.
  Bounds ToCanvas(const PixelBox& box) const;
  // The size of a pixel in canvas units.
  float PixelSize() const { return 1 / scale_; }

 private:
  // One direction of the window: its length, and the part of it that the canvas takes.
  struct Side {
    int window = 1;
    int canvas = 1;
    int start = 0;

    Side() = default;
    Side(int window, float canvas);
    int ToPixel(float place, float scale) const;
    float ToCanvas(int pixel, float scale) const;
  };

  float scale_ = 1;
  Side across_;
  Side up_;
};

}  // namespace veloria
