#pragma once

#include <string>

#include "server/clans/Clans.h"

// Functions for the tickets that members give to their clan, and for what the clan buys with them. They only ever
// change the clan to which `player` belongs.
namespace veloria::server::clans {

// Adds a member's tickets to the goal for which the clan collects them: its next level, or a bonus for its members.
// Refuses them if the clan has chosen another goal. Tickets beyond the goal's price count the next time the clan buys
// the same.
void Donate(Core& core, const std::string& player, DonateGoal goal, int tickets);
void Choose(Core& core, const std::string& player, DonateGoal goal);
// Raises the clan to the next level, if its members have given enough tickets for that.
void LevelUp(Core& core, const std::string& player);
// Uses a stone that the clan has paid for, which gives its members a bonus for some time; returns when the bonus ends.
std::int64_t UseStone(Core& core, const std::string& player, DonateGoal kind);

}  // namespace veloria::server::clans
