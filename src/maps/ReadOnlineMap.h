#pragma once

#include <vector>

#include "maps/IntentGameInfo.h"
#include "maps/OnlineGameModeInfo.h"
#include "settings/Challenge.h"

namespace veloria {

// One map of the catalogue. `records` may hold the presets of its custom rooms. Throws Error when the step is no map.
OnlineGameModeInfo ReadOnlineMap(const Challenge::Step& step, const std::vector<Challenge>& records);

// A tile for another game. Throws Error when its category is unknown.
IntentGameInfo ReadIntentGame(const Challenge::Step& step);

}  // namespace veloria
