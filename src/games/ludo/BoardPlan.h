#pragma once

#include <vector>

#include "engine/Math.h"

namespace veloria {

// The positions of things on a Ludo board, in squares from its middle: x to the right and z away from the player. They
// are read from assets/ludo/boards.json, and were measured on the picture of the board.
struct BoardPlan {
  std::vector<Vec3> places;  // the squares of the ring, then those of the home lanes, corner by corner
  std::vector<Vec3> yards;   // where pieces stand in their yards, four for each corner
  std::vector<Vec3> lamps;   // the positions of the lamps, five for each corner, in the order in which they light up

  static const BoardPlan& For(int corners);
};

}  // namespace veloria
