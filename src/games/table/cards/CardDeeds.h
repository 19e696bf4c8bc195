#pragma once

#include "games/rules/TrickTable.h"

namespace veloria {

// Counts a played card for challenges and achievements if it belongs to the player at this device, who has seat 0:
// which card it is, and whether it has trumped a trick or an opponent's ace. `table` is the state of the table after
// the card was played.
void CountCard(const rules::TrickTable& table, const rules::CardPlayed& played);

}  // namespace veloria
