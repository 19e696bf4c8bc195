#pragma once

#include "rules/ludo/Game.h"

namespace veloria {

// Tells what the player, on seat 0, has done by one move, at home or online.
void CountLudo(const rules::ludo::Events& events);

}  // namespace veloria
