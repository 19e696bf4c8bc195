#include "services/settings/Configuration.h"

#include "base/DateTime.h"
#include "base/Log.h"
#include "engine/World.h"
#include "engine/platform/Preferences.h"
#include "server/configuration/Configuration.h"

namespace veloria {

namespace {

// The app configuration that is stored on this device. A device that has never reached a server uses the one that is
// shipped with the game.
Json StoredConfiguration() {
  if (Preferences::Has("appConfig")) return Json::Parse(Preferences::GetString("appConfig"));
  return configuration::Configuration().Application(static_cast<std::int64_t>(DateTime::Now().UnixSeconds()));
}

}  // namespace

bool Configuration::IsChallengeRunning() {
  const double now = ServerTime().UnixSeconds();
  return std::ranges::any_of(eventData_, [now](const Challenge& challenge) {
    return challenge.active && challenge.start_date <= now && now < challenge.end_date;
  });
}

DateTime Configuration::ServerTime() { return serverTimeAtStart_.Plus(Time::SinceStart()); }
void Configuration::SetServerTime(DateTime now) { serverTimeAtStart_ = now.Plus(-Time::SinceStart()); }

void Configuration::Read() {
  appData_ = Json::Record();
  gameData_.clear();
  eventData_.clear();
  std::string time;
  log::Guard("App configuration", [&time] {
    const Json record = StoredConfiguration();
    time = record.GetChecked("server_time", "");
    appData_ = Json::Parse(record["data"].As<std::string>());
    const std::string events = record.GetChecked("game_event_challenge_data", "[]");
    gameData_ = Challenge::ReadList(Json::Parse(record.GetChecked("game_data", "[]")));
    eventData_ = Challenge::ReadList(Json::Parse(events));
    Preferences::SetString("challenge", events);
  });
  // Sets the clock by the time in the server's answer, but only once for each answer. A stored answer that is read
  // again would set the clock back.
  if (time.empty() || std::exchange(timeRead_, time) != time) {
    SetServerTime(DateTime::ParseUtc(time, storedDatePattern).value_or(DateTime::Now()));
  }
}

}  // namespace veloria
