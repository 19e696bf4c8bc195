#pragma once

#include <string>

#include "server/clans/Clans.h"

// What members give to their clan, and what it buys. Only the clan that `player` belongs to is ever touched.
namespace veloria::server::clans {

// Adds tickets to the goal, which must be the chosen one. What exceeds it stays for the next.
void Donate(Core& core, const std::string& player, DonateGoal goal, int tickets);
void Choose(Core& core, const std::string& player, DonateGoal goal);
// To the next level, when it is paid.
void LevelUp(Core& core, const std::string& player);
// Lets a paid stone run; until when.
std::int64_t UseStone(Core& core, const std::string& player, DonateGoal kind);

}  // namespace veloria::server::clans
