/*
 * Stores one score for each player, leaderboard and period, and ranks players by it. Prepare must
 * have created the table before the other functions use it. Update takes totals from an uploaded
 * record, stores them in period 0, and passes the growth in points to Add, which books it in the
 * current period that PeriodOf computes. Place and Best read the same rows.
 */
#include "server/leaderboards/Scores.h"

#include <chrono>

namespace veloria::server::leaderboards {

namespace {

// The highest score that is stored. Games read scores as 32-bit numbers, and a larger one would make them drop the
// whole leaderboard.
constexpr std::int64_t highest = 2'000'000'000;

// Reads a number from the record that a player's device has uploaded, where numbers are written as texts.
std::int64_t Number(const Json& record, const char* key) {
  // A text that doesn't begin with a number counts as 0.
  return std::clamp<std::int64_t>(std::atoll(record.GetChecked(key, "0").c_str()), 0, highest);
}

// REPLACE removes the old row first, so `collected` goes back to 0 as well.
void Set(Core& core, const std::string& board, const std::string& player, std::int64_t score) {
  core.database.Query("REPLACE INTO scores (board, period, player, score) VALUES (?, 0, ?, ?)", {board, player, score});
}

}  // namespace

Period PeriodOf(const std::string& board, std::int64_t time) {
  using namespace std::chrono;
  const sys_days day = floor<days>(sys_seconds(seconds(time)));
  const auto secondsAt = [](sys_days end) { return sys_seconds(end).time_since_epoch().count(); };
  if (board == "daily") return {day.time_since_epoch().count(), secondsAt(day + days(1))};
  if (board == "weekly") {
    const sys_days monday = day - (weekday(day) - Monday);
    // Day 0, in 1970, was a Thursday, so Mondays are days 4, 11, 18 and so on, and the division
    // gives 0, 1, 2.
    return {monday.time_since_epoch().count() / 7, secondsAt(monday + days(7))};
  }
  if (board == "tournament") {
    constexpr auto length = days(6) + hours(20), rest = hours(2);
    sys_seconds start = day - (weekday(day) - Monday);
    // A tournament ends on Sunday at 20:00 UTC but is still returned until 22:00, with its end in
    // the past. From then on the next one is returned, though its start lies two hours ahead.
    if (sys_seconds(seconds(time)) >= start + length + rest) start += days(7);
    const std::int64_t begin = start.time_since_epoch().count();
    return {begin / seconds(days(7)).count(), begin + seconds(length).count(), begin};
  }
  if (board == "monthly") {
    const year_month_day date(day);
    const year_month next = date.year() / date.month() + months(1);
    // Counting months through the years keeps the index rising: December 2024 is 24300, January
    // 2025 is 24301.
    return {int(date.year()) * 12 + static_cast<int>(unsigned(date.month())), secondsAt(next / 1)};
  }
  // Leaderboards without a reset use period 0, the same one that Set writes.
  return {};
}

std::int64_t EarliestPeriod(const Core& core, const std::string& board) {
  constexpr std::int64_t days = 40;
  return PeriodOf(board, core.Now() - days * 24 * 3600).index;
}

void Prepare(Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS scores (board TEXT NOT NULL, period INTEGER NOT NULL,"
      " player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, score INTEGER NOT NULL,"
      " collected INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (player, board, period))");
  // The index has the order that Best sorts by, with equal scores ordered by player.
  core.database.Query("CREATE INDEX IF NOT EXISTS scores_by_rank ON scores (board, period, score DESC, player)");
}

void Add(Core& core, const std::string& board, const std::string& player, std::int64_t gained) {
  const std::int64_t period = PeriodOf(board, core.Now()).index;
  // The sum is capped, not the gain: 1,999,999,990 plus 20 becomes 2,000,000,000. Unlike Set, this
  // leaves `collected` as it was.
  core.database.Query(
      "INSERT INTO scores (board, period, player, score) VALUES (?, ?, ?, ?)"
      " ON CONFLICT DO UPDATE SET score = min(score + excluded.score, ?)",
      {board, period, player, gained, highest});
  core.database.Query("DELETE FROM scores WHERE player = ? AND board = ? AND period < ?",
                      {player, board, EarliestPeriod(core, board)});
}

void Update(Core& core, const std::string& player, const Json& record, const Json& exposed) {
  const std::int64_t points = Number(record, "score_online");
  // The old total must be read before Set overwrites it below.
  const Json before =
      core.database.First("SELECT score FROM scores WHERE board = 'points' AND period = 0 AND player = ?", {player});
  // A first upload gains nothing, or everything earned before would count for this week. Later,
  // going from 500 to 620 adds 120, and a lower total adds nothing.
  const std::int64_t gained = before.IsNull() ? 0 : points - before["score"].As<std::int64_t>();
  if (gained > 0) {
    for (const char* board : {"daily", "weekly", "monthly"}) Add(core, board, player, gained);
  }
  Set(core, "points", player, points);
  Set(core, "level", player, Number(exposed, "boarder"));
  Set(core, "richest", player, Number(record, "gem"));
  Set(core, "cups", player, static_cast<std::int64_t>(exposed["chamber_cups"].Size()));
}

// The best player gets 0. Among equal scores the smaller id ranks higher, which must match the
// order in Best.
std::optional<int> Place(Core& core, const std::string& board, std::int64_t period, const std::string& player) {
  const Json own = core.database.First("SELECT score FROM scores WHERE board = ? AND period = ? AND player = ?",
                                       {board, period, player});
  if (own.IsNull()) return {};
  return core.database
      .First(
          "SELECT count(*) AS place FROM scores WHERE board = ?1 AND period = ?2 AND (score > ?3 OR"
          " (score = ?3 AND player < ?4))",
          {board, period, own["score"], player})["place"]
      .As<int>();
}

std::vector<std::string> Best(Core& core, const std::string& board, std::int64_t period, std::size_t count) {
  std::vector<std::string> best;
  for (const Json& row : core.database.Query(
           "SELECT player FROM scores WHERE board = ? AND period = ? ORDER BY score DESC, player LIMIT ?",
           {board, period, count})) {
    best.push_back(row["player"].As<std::string>());
  }
  return best;
}

}  // namespace veloria::server::leaderboards
