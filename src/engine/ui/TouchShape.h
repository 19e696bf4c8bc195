#pragma once

#include <vector>

#include "engine/ui/TouchArea.h"

namespace veloria {

// An invisible polygon that reacts to taps. Unlike a rectangle, it can leave out its corners, so that players can tap
// other objects there.
class TouchShape : public TouchArea {
 public:
  // The corners of the polygon, in fractions of the object's rectangle, measured from its lower left corner.
  std::vector<Vec2> points;
  float growth = 1;  // the factor by which the polygon is enlarged around the rectangle's middle

  bool Covers(Vec2 point) const override;
  static void Describe(Type& type);
};

}  // namespace veloria
