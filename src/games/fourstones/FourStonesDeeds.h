#pragma once

#include "rules/fourstones/Game.h"

namespace veloria {

// Tells what the side of seat 0, the player's, has won by one move, at home or online.
void CountFourStones(const rules::fourstones::Events& events);

}  // namespace veloria
