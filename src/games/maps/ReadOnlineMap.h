#pragma once

#include <vector>

#include "games/maps/IntentGameInfo.h"
#include "games/maps/OnlineGameModeInfo.h"
#include "services/settings/Challenge.h"

namespace veloria {

// Reads an online game map from its entry in the configuration. `records` may contain limits for the tables that
// players make there. Throws Error if the entry doesn't describe a game map.
OnlineGameModeInfo ReadOnlineMap(const Challenge::Step& step, const std::vector<Challenge>& records);

// Reads the tile for another application from the configuration. Throws Error if its kind of game is unknown.
IntentGameInfo ReadIntentGame(const Challenge::Step& step);

}  // namespace veloria
