#pragma once

#include "games/fourstones/rules/Game.h"

namespace veloria {

// Counts for challenges and achievements what the player's team has won by one move. Used for offline and online games.
void CountFourStones(const rules::fourstones::Events& events);

}  // namespace veloria
