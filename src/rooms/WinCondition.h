#pragma once

#include "base/Words.h"
#include "maps/OnlineGameModeInfo.h"

namespace veloria {

// What the number of a map's win condition counts.
Words WinConditionOf(const OnlineGameModeInfo& map);

}  // namespace veloria
