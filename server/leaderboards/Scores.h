#pragma once

#include <string>

#include "server/Core.h"

namespace veloria::server::leaderboards {

// A period of a leaderboard, such as a week, after which scores begin anew. Boards that last have only one period,
// which never ends.
struct Period {
  std::int64_t index = 0;
  std::int64_t end = 0;
  std::int64_t start = 0;
};
// The period that a time belongs to: the day, the week from Monday or the month, for the boards "daily", "weekly" and
// "monthly". A "tournament" runs from Monday to Sunday evening; two hours later its time is that of the next one.
Period PeriodOf(const std::string& board, std::int64_t time);

// The first period whose rewards can still be had, up to 40 days after its end. All players' scores are kept for as
// long, since otherwise players who stayed away would win.
std::int64_t EarliestPeriod(const Core& core, const std::string& board);

void Prepare(Core& core);

// Adds points to a player's score on a leaderboard that counts events.
void Add(Core& core, const std::string& board, const std::string& player, std::int64_t gained);

// Brings a player's scores up to date with the record that was just uploaded.
void Update(Core& core, const std::string& player, const Json& record, const Json& exposed);

// How many players rank above this one on a leaderboard; nothing when the player has no score.
std::optional<int> Place(Core& core, const std::string& board, std::int64_t period, const std::string& player);

// The ids of the `count` best players on a board, the best first.
std::vector<std::string> Best(Core& core, const std::string& board, std::int64_t period, std::size_t count);

}  // namespace veloria::server::leaderboards
