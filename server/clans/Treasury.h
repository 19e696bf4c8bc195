#pragma once

#include <string>

#include "server/clans/Clans.h"

// What members give to their clan, and what the clan buys. These functions only ever change the clan to which `player`
// belongs.
namespace veloria::server::clans {

// Adds a member's tickets to the clan's goal, which must be the one that the clan has chosen. Tickets beyond the goal's
// price are kept for the next goal.
void Donate(Core& core, const std::string& player, DonateGoal goal, int tickets);
void Choose(Core& core, const std::string& player, DonateGoal goal);
// Raises the clan to the next level, if its members have given enough tickets for that.
void LevelUp(Core& core, const std::string& player);
// Starts the bonus of a stone that the clan has paid for; returns when the bonus ends.
std::int64_t UseStone(Core& core, const std::string& player, DonateGoal kind);

}  // namespace veloria::server::clans
