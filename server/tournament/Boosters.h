#pragma once

#include <string>

#include "server/Core.h"

// Boosters multiply what a player gains in a tournament, for a number of hours.
namespace veloria::server::tournament {

void PrepareBoosters(Core& core);

// What is left of a player's booster, as the game reads it: nothing when it is over. Refuses a player who never had
// one.
Json BoosterOf(Core& core, const std::string& player);

// Starts a booster. What is left of an old one isn't lost: it becomes as many hours as bring the same gain.
void SetBooster(Core& core, const std::string& player, double hours, double multiplier);

// Marks the part of a player that others see with the multiplier that he really has.
void ShowBooster(Core& core, const std::string& player, Json& exposed);

// The booster as a profile tells of it, null when none runs.
Json ShownBooster(Core& core, const std::string& player);

}  // namespace veloria::server::tournament
