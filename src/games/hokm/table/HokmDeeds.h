#pragma once

#include "games/hokm/rules/Game.h"

namespace veloria {

// Tells challenges and achievements what the player, on seat 0, has done by one move, in offline and online games.
// `table` is the table after the move.
void CountHokm(const rules::hokm::Table& table, const rules::hokm::Events& events);

}  // namespace veloria
