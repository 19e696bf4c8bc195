#pragma once

#include <vector>

#include "engine/Math.h"

namespace veloria {

// Where things lie on a Ludo board: points on its face, in cells from its middle, x to the right and z away from the
// player. The points are read from assets/ludo/boards.json; they were measured on the drawing of the board.
struct BoardPlan {
  std::vector<Vec3> places;  // those of the ring, then those of the home lanes, corner by corner
  std::vector<Vec3> yards;   // where pieces stand in their yards, four for each corner
  std::vector<Vec3> lamps;   // five for each corner, in the order in which they light up

  static const BoardPlan& For(int corners);
};

}  // namespace veloria
