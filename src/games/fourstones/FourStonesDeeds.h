#pragma once

#include "rules/fourstones/Game.h"

namespace veloria {

// Tells challenges and achievements what the player's side, that of seat 0, has won by one move, in offline and online
// games.
void CountFourStones(const rules::fourstones::Events& events);

}  // namespace veloria
