#pragma once

#include "rules/fourstones/Game.h"

namespace veloria {

// Tells what the player, on seat 0, has done by one move, at home or online.
void CountFourStones(const rules::fourstones::Events& events);

}  // namespace veloria
