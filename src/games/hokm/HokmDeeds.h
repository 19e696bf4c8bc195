#pragma once

#include "rules/hokm/Game.h"

namespace veloria {

// Tells what the player, on seat 0, has done by one move, at home or online. `table` is as it lies after the move.
void CountHokm(const rules::hokm::Table& table, const rules::hokm::Events& events);

}  // namespace veloria
