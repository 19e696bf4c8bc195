#pragma once

#include "games/shelem/rules/Game.h"

namespace veloria {

// Counts for challenges and achievements what the player, on seat 0, has done in one move. Used for offline and online
// games. `table` is the state of the table after the move.
void CountShelem(const rules::shelem::Table& table, const rules::shelem::Events& events);

}  // namespace veloria
