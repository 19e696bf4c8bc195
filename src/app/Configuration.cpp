/*
 * Reads the stored app configuration into the members that the getters hand out.
 */
#include "app/Configuration.h"

#include "engine/platform/Preferences.h"

namespace veloria {

void Configuration::ReadConfiguration() {
  log::Guard("App configuration", [this] {
    const Json record = Json::Parse(Preferences::GetString("appConfig", "{}"));
    // "data" is a text that itself holds JSON, so it needs a second parse.
    appData_ = Json::Parse(record["data"].As<std::string>());
    const std::string events = record.Get("game_event_challenge_data", "[]");
    gameData_ = Challenge::ReadList(Json::Parse(record.Get("game_data", "[]")));
    eventData_ = Challenge::ReadList(Json::Parse(events));
    Preferences::SetString("challenge", events);
  });
  // Stays outside the guarded block, so it is set even if parsing fails.
  onlineActive_ = Setting("online_active", 0);
}

}  // namespace veloria
