#pragma once

#include <string>

#include "server/core/Core.h"

// Boosters, which multiply what a player gains in a tournament for a number of hours.
namespace veloria::server::players {

void PrepareBoosters(Core& core);

// What is left of a player's booster, in the form that the game reads; nothing when it has ended. Refuses a player who
// never had a booster.
Json BoosterOf(Core& core, const std::string& player);

// Starts a booster for a player. What is left of an old one isn't lost: it is turned into additional hours of the new
// one.
void SetBooster(Core& core, const std::string& player, double hours, double multiplier);

// Adds to a player's public profile the factor by which a booster multiplies their tournament points now; 0 when no
// booster runs.
void ShowBooster(Core& core, const std::string& player, Json& exposed);

// Describes the booster that multiplies a player's tournament points now, for the player's own profile; null when none
// runs.
Json ShownBooster(Core& core, const std::string& player);

}  // namespace veloria::server::players
