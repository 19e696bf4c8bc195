#pragma once

#include <vector>

#include "maps/IntentGameInfo.h"
#include "maps/OnlineGameModeInfo.h"
#include "settings/Challenge.h"

namespace veloria {

// Reads an online map from its entry in the configuration. `records` may contain the presets for its custom rooms.
// Throws Error if the entry doesn't describe a map.
OnlineGameModeInfo ReadOnlineMap(const Challenge::Step& step, const std::vector<Challenge>& records);

// Reads the tile for another application from the configuration. Throws Error if its kind of game is unknown.
IntentGameInfo ReadIntentGame(const Challenge::Step& step);

}  // namespace veloria
