#pragma once

#include <string>

#include "server/core/Core.h"

namespace veloria::server::leaderboards {

// A period of a leaderboard, such as a week, after which all scores begin anew. A leaderboard that is never reset has
// only one period, which never ends.
struct Period {
  std::int64_t index = 0;
  std::int64_t end = 0;
  std::int64_t start = 0;
};
// Returns the period of a leaderboard to which a time belongs: the day, the week from Monday or the month, for the
// leaderboards "daily", "weekly" and "monthly". A "tournament" runs from Monday to Sunday evening, and two hours later
// the next one counts.
Period PeriodOf(const std::string& board, std::int64_t time);

// Returns the earliest period of a leaderboard whose rewards players can still collect; they have 40 days for that. The
// scores of all players are kept for as long, since a player who comes back late would otherwise be the only one left,
// and win.
std::int64_t EarliestPeriod(const Core& core, const std::string& board);

void Prepare(Core& core);

// Adds points to a player's score on a leaderboard that counts events, such as gifts to other players.
void Add(Core& core, const std::string& board, const std::string& player, std::int64_t gained);

// Brings a player's scores up to date with the record that was just uploaded.
void Update(Core& core, const std::string& player, const Json& record, const Json& exposed);

// How many players rank above this one on a leaderboard; nothing when the player has no score.
std::optional<int> Place(Core& core, const std::string& board, std::int64_t period, const std::string& player);

// Returns the ids of the `count` best players on a leaderboard, the best first.
std::vector<std::string> Best(Core& core, const std::string& board, std::int64_t period, std::size_t count);

}  // namespace veloria::server::leaderboards
