/*
 * Loads the app configuration and keeps the server's clock. `Read` empties the old data first, so
 * after a failure the parts not yet reached are empty rather than out of date.
 */
#include "settings/Configuration.h"

#include <ctime>

#include "base/DateTime.h"
#include "base/Log.h"
#include "engine/World.h"
#include "engine/platform/Preferences.h"
#include "server/configuration/Configuration.h"

namespace veloria {

namespace {

// What the start-up stored; a device that never reached a server plays with what ships with the game.
Json StoredConfiguration() {
  if (Preferences::Has("appConfig")) return Json::Parse(Preferences::GetString("appConfig"));
  return configuration::Configuration().Application(static_cast<std::int64_t>(DateTime::Now().UnixSeconds()));
}

// Servers write UTC.
DateTime ReadServerTime(const std::string& text) {
  const auto local = DateTime::Parse(text, storedDatePattern);
  if (!local) return DateTime::Now();
  const DateTime::Fields f = local->Local();
  // `timegm` takes the same calendar fields as UTC. `std::tm` counts months from 0 and years from
  // 1900, so March 2024 becomes 2 and 124.
  std::tm fields{.tm_sec = f.second,
                 .tm_min = f.minute,
                 .tm_hour = f.hour,
                 .tm_mday = f.day,
                 .tm_mon = f.month - 1,
                 .tm_year = f.year - 1900};
  return DateTime::FromUnixSeconds(static_cast<double>(timegm(&fields)));
}

}  // namespace

DateTime Configuration::ServerTime() { return serverTimeAtStart_.Plus(Time::SinceStart()); }
// Stores what the time was at the start: 1000 told after 40 seconds is kept as 960, and 30 seconds
// later `ServerTime` gives 1030.
void Configuration::SetServerTime(DateTime now) { serverTimeAtStart_ = now.Plus(-Time::SinceStart()); }

void Configuration::Read() {
  appData_ = Json::Record();
  gameData_.clear();
  eventData_.clear();
  // Set before the guarded part, so that the clock works even if the stored record can't be
  // parsed.
  SetServerTime(DateTime::Now());
  log::Guard("App configuration", [] {
    const Json record = StoredConfiguration();
    SetServerTime(ReadServerTime(record.Get("server_time", "")));
    appData_ = Json::Parse(record["data"].As<std::string>());
    const std::string events = record.Get("game_event_challenge_data", "[]");
    gameData_ = Challenge::ReadList(Json::Parse(record.Get("game_data", "[]")));
    eventData_ = Challenge::ReadList(Json::Parse(events));
    Preferences::SetString("challenge", events);
  });
}

}  // namespace veloria
