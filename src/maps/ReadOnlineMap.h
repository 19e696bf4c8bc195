#pragma once

#include <vector>

#include "maps/IntentGameInfo.h"
#include "maps/OnlineGameModeInfo.h"
#include "settings/Challenge.h"

namespace veloria {

// Reads a map of the catalogue. `records` may contain the presets for its custom rooms. Throws Error if the step is no
// map.
OnlineGameModeInfo ReadOnlineMap(const Challenge::Step& step, const std::vector<Challenge>& records);

// Reads a tile for another game. Throws Error if its category is unknown.
IntentGameInfo ReadIntentGame(const Challenge::Step& step);

}  // namespace veloria
