#pragma once

#include <vector>

#include "engine/Math.h"

namespace veloria {

// Where things lie on a Ludo board: points on its face, in cells from its middle, x to the right and z away from the
// player. Read from assets/ludo/boards.json, which measures them on the board's drawing.
struct BoardPlan {
  std::vector<Vec3> places;  // the ring, then the home lanes, corner by corner
  std::vector<Vec3> yards;   // four for each corner
  std::vector<Vec3> lamps;   // five for each corner, in the order in which they light up

  static const BoardPlan& For(int corners);
};

}  // namespace veloria
