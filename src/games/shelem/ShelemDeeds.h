#pragma once

#include "rules/shelem/Game.h"

namespace veloria {

// Tells challenges and achievements what the player, on seat 0, has done by one move, in offline and online games.
// `table` is the table after the move.
void CountShelem(const rules::shelem::Table& table, const rules::shelem::Events& events);

}  // namespace veloria
