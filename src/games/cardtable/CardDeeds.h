#pragma once

#include "rules/TrickTable.h"

namespace veloria {

// Tells challenges and achievements what the player, on seat 0, has done with a card: played it, trumped with it, or
// trumped an opponent's ace. `table` is the table after the move.
void CountCard(const rules::TrickTable& table, const rules::CardPlayed& played);

}  // namespace veloria
