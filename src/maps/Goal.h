#pragma once

#include "maps/MapInfo.h"

namespace veloria {

// What the number of a map's win condition counts: above the number, and behind it.
Words GoalOf(MapType game);
Words UnitOf(MapType game);

}  // namespace veloria
