#pragma once

#include "rules/shelem/Game.h"

namespace veloria {

// Tells what the player, on seat 0, has done by one move, at home or online. `table` is as it lies after the move.
void CountShelem(const rules::shelem::Table& table, const rules::shelem::Events& events);

}  // namespace veloria
