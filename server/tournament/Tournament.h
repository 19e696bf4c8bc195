#pragma once

#include <string>

#include "server/Core.h"

// The tournament of the week, a board of its own that ends with prizes.
namespace veloria::server::tournament {

constexpr const char* board = "tournament";

void Prepare(Core& core);

bool IsRunning(const Core& core);

// Counts a player's points. Refuses while no tournament runs.
void Score(Core& core, const std::string& player, std::int64_t points);

// Sends the winners of tournaments that are over their prizes, each once.
void PayPrizes(Core& core);

}  // namespace veloria::server::tournament
