#pragma once

#include "maps/MapInfo.h"

namespace veloria {

// What the number of a map's win condition counts.
Words GoalOf(MapType game);

}  // namespace veloria
