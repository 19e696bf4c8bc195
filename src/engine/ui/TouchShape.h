#pragma once

#include <vector>

#include "engine/ui/TouchArea.h"

namespace veloria {

// Takes touches within a polygon alone, so that a large thing doesn't hide what stands behind its corners.
class TouchShape : public TouchArea {
 public:
  // In parts of the object's rectangle, from its lower left corner.
  std::vector<Vec2> points;
  float growth = 1;  // how much larger than that, around the rectangle's middle

  bool Covers(Vec2 point) const override;
  static void Describe(Type& type);
};

}  // namespace veloria
