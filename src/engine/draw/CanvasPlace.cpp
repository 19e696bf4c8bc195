/*
 * Converts between canvas units, counted upward from the canvas's middle, and frame pixels, whose
 * rows count from the top. Each direction has a Side that counts from the left or lower end, so
 * the box conversions flip vertical results with `up_.window`.
 */
#include "engine/draw/CanvasPlace.h"

#include <cmath>

#include "engine/draw/DrawList.h"

namespace veloria {

// `start` reads the rounded `canvas`, so it must stay declared after it.
CanvasPlace::Side::Side(int window, float canvas)
    : window(window), canvas(static_cast<int>(std::lround(canvas))), start((window - this->canvas) / 2) {}

int CanvasPlace::Side::ToPixel(float place, float scale) const {
  // The clamp keeps huge places within an int's range; without the floor, the cast would round
  // negative values toward zero.
  const float from = std::floor(std::clamp(place, -10000.0f, 10000.0f) * scale + static_cast<float>(canvas) / 2);
  return std::clamp(start + static_cast<int>(from), 0, window);
}

float CanvasPlace::Side::ToCanvas(int pixel, float scale) const {
  return (static_cast<float>(pixel - start) - static_cast<float>(canvas) / 2) / scale;
}

CanvasPlace::CanvasPlace(int width, int height, float scale)
    : scale_(scale),
      across_(width, (canvasBounds.right - canvasBounds.left) * scale),
      up_(height, (canvasBounds.top - canvasBounds.bottom) * scale) {}

std::array<float, 4> CanvasPlace::View() const {
  const auto step = [this](const Side& side) { return 2 * scale_ / static_cast<float>(side.window); };
  const auto middle = [](const Side& side) {
    return static_cast<float>(2 * side.start + side.canvas) / static_cast<float>(side.window) - 1;
  };
  return {step(across_), -step(up_), middle(across_), -middle(up_)};
}

PixelBox CanvasPlace::ToPixels(const Bounds& area) const {
  // The right and bottom edges are exclusive, so 1 is added to include the pixel that holds the
  // area's edge.
  return {across_.ToPixel(area.left, scale_), std::max(up_.window - up_.ToPixel(area.top, scale_) - 1, 0),
          std::min(across_.ToPixel(area.right, scale_) + 1, across_.window),
          up_.window - up_.ToPixel(area.bottom, scale_)};
}

PixelBox CanvasPlace::Covered(const Bounds& area) const {
  // Half a pixel turns flooring into rounding: a left edge at pixel 0.4 keeps pixel 0, one at 0.6
  // starts with pixel 1.
  const float half = PixelSize() / 2;
  return {across_.ToPixel(area.left + half, scale_), up_.window - up_.ToPixel(area.top + half, scale_),
          across_.ToPixel(area.right + half, scale_), up_.window - up_.ToPixel(area.bottom + half, scale_)};
}

Bounds CanvasPlace::ToCanvas(const PixelBox& box) const {
  return {across_.ToCanvas(box.left, scale_), up_.ToCanvas(up_.window - box.bottom, scale_),
          across_.ToCanvas(box.right, scale_), up_.ToCanvas(up_.window - box.top, scale_)};
}

}  // namespace veloria
