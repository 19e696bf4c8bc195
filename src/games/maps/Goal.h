#pragma once

#include "games/maps/MapInfo.h"

namespace veloria {

// The words beside the number that a player must reach to win, such as "7 points": `GoalOf` returns the line above the
// number, and `UnitOf` the word after it.
Words GoalOf(MapType game);
Words UnitOf(MapType game);

}  // namespace veloria
