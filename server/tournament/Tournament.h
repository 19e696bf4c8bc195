#pragma once

#include <string>

#include "server/core/Core.h"

// The weekly tournament, a leaderboard of its own that ends with prizes.
namespace veloria::server::tournament {

constexpr const char* board = "tournament";

void Prepare(Core& core);

bool IsRunning(const Core& core);

// Adds points to a player's score in the tournament. Throws Refusal while no tournament runs.
void Score(Core& core, const std::string& player, std::int64_t points);

// Sends prizes to the winners of tournaments that have ended, once for each tournament.
void PayPrizes(Core& core);

}  // namespace veloria::server::tournament
