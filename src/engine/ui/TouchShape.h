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
  float growth = 1;  // the scale of the polygon that reacts to taps: at 2 it is twice as wide and twice as high

  bool Covers(Vec2 point) const override;
  static void Describe(Type& type);
};

}  // namespace veloria
