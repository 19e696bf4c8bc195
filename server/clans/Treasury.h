#pragma once

#include <string>

#include "server/clans/Clans.h"

// What members give to their clan, and what the clan buys. These functions only ever change the clan to which `player`
// belongs.
namespace veloria::server::clans {

// Adds tickets to the goal, which must be the chosen one. Tickets beyond the goal's price are kept for the next goal.
void Donate(Core& core, const std::string& player, DonateGoal goal, int tickets);
void Choose(Core& core, const std::string& player, DonateGoal goal);
// Raises the clan to the next level, if that is paid.
void LevelUp(Core& core, const std::string& player);
// Starts a stone that is paid; returns until when it runs.
std::int64_t UseStone(Core& core, const std::string& player, DonateGoal kind);

}  // namespace veloria::server::clans
