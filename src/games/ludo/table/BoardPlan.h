#pragma once

#include <vector>

#include "engine/Math.h"

namespace veloria {

// The positions of things on a Ludo board, in squares from its middle: x to the right and z away from the player. They
// are read from assets/ludo/boards.json, and were measured on the picture of the board.
struct BoardPlan {
  // The positions of the squares: first those all around the board, then the lanes on which pieces come home.
  std::vector<Vec3> places;
  // The positions where pieces wait before they enter the game, four for each corner of the board.
  std::vector<Vec3> yards;
  // Each corner of the board has five lamps; these are their positions, in the order in which the lamps light up.
  std::vector<Vec3> lamps;

  static const BoardPlan& For(int corners);
};

}  // namespace veloria
