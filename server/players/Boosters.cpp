/*
 * Keeps at most one booster per player, as a row with its factor, start and end. Whether it runs
 * isn't stored: the readers work that out from the end and the clock, so a booster ends without a
 * write and its row stays. SetBooster replaces the row and carries what was left into the new end.
 */
#include "server/players/Boosters.h"

#include <cmath>

#include "models/json/DateTime.h"
#include "server/configuration/Things.h"
#include "server/core/Refusal.h"

namespace veloria::server::players {

namespace {

constexpr double secondsOfAnHour = 3600;

Json BoosterRow(Core& core, const std::string& player) {
  return core.database.First("SELECT * FROM boosters WHERE player = ?", {player});
}

double HoursLeft(const Core& core, const Json& row) {
  // An end in the past gives 0 instead of a negative number, so an ended booster takes no hours
  // from the next one.
  return std::max(0.0, (row["ends_at"].As<double>() - static_cast<double>(core.Now())) / secondsOfAnHour);
}

}  // namespace

void PrepareBoosters(Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS boosters (player TEXT PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE,"
      " multiplier REAL NOT NULL, began_at INTEGER NOT NULL, ends_at INTEGER NOT NULL)");
}

Json BoosterOf(Core& core, const std::string& player) {
  const Json row = BoosterRow(core, player);
  if (row.IsNull()) throw Refusal(404, "not_found");
  return Json::Record{{"remaining_hours", HoursLeft(core, row)}, {"multiplier", row["multiplier"]}};
}

void SetBooster(Core& core, const std::string& player, double hours, double multiplier) {
  if (!configuration::IsBooster(hours, multiplier)) throw Refusal(400, "invalid_input");
  if (const Json old = BoosterRow(core, player); !old.IsNull()) {
    // Only the gain above 1 is carried over: two hours left at factor 3 become 2 * (3 - 1) / (2 -
    // 1) = 4 more hours at factor 2. The new factor mustn't be 1, which would divide by zero.
    hours += HoursLeft(core, old) * (old["multiplier"].As<double>() - 1) / (multiplier - 1);
  }
  const std::int64_t now = core.Now();
  core.database.Query("REPLACE INTO boosters (player, multiplier, began_at, ends_at) VALUES (?, ?, ?, ?)",
                      {player, multiplier, now, now + std::llround(hours * secondsOfAnHour)});
}

void ShowBooster(Core& core, const std::string& player, Json& exposed) {
  const Json row = BoosterRow(core, player);
  const bool isRunning = !row.IsNull() && HoursLeft(core, row) > 0;
  exposed.Set("tournament_booster_multiplier", isRunning ? row["multiplier"] : Json(0));
}

Json ShownBooster(Core& core, const std::string& player) {
  const Json row = BoosterRow(core, player);
  if (row.IsNull() || HoursLeft(core, row) <= 0) return {};
  const std::int64_t beganAt = row["began_at"].As<std::int64_t>();
  // The whole length from start to end, not what is left; hours carried over from an older booster
  // are part of it.
  const auto seconds = static_cast<double>(row["ends_at"].As<std::int64_t>() - beganAt);
  return Json::Record{{"duration", seconds / secondsOfAnHour},
                      {"multiplier", row["multiplier"]},
                      {"buy_time", models::DateTime::FromUnixMilliseconds(beganAt * 1000).ToString()}};
}

}  // namespace veloria::server::players
