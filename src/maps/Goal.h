#pragma once

#include "maps/MapInfo.h"

namespace veloria {

// The words for what a player must reach to win, such as 7 points: `GoalOf` gives the words above the number, and
// `UnitOf` those behind it.
Words GoalOf(MapType game);
Words UnitOf(MapType game);

}  // namespace veloria
