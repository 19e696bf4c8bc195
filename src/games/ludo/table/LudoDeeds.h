#pragma once

#include "games/ludo/rules/Game.h"

namespace veloria {

// Tells challenges and achievements what the player, on seat 0, has done by one move, in offline and online games.
void CountLudo(const rules::ludo::Events& events);

}  // namespace veloria
