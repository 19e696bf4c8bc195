#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/DateTime.h"
#include "base/Json.h"
#include "settings/Challenge.h"

namespace veloria {

// The app configuration that the start-up stored, or the one that ships with the game, as the whole game reads it.
// Every reader has its own fall-back for what is missing.
class Configuration {
 public:
  // Server-tunable settings by key; a record without members when there are none.
  static const Json& AppData() { return appData_; }
  // The keyed store of tunable records, and the event challenges; empty when there are none.
  static const std::vector<Challenge>& GameData() { return gameData_; }
  static const std::vector<Challenge>& EventData() { return eventData_; }
  // The server's time, counted on since it was told last, also while the computer sleeps; this device's own when it
  // never was.
  static DateTime ServerTime();
  static void SetServerTime(DateTime now);
  // Non-zero when the online lobby is open.
  static int OnlineActive() { return Setting("online_active", 0); }

  // One setting in the kind of its fall-back, which also stands in for what can't be read.
  template <typename T>
  static T Setting(std::string_view key, T fallback) {
    return appData_.GetOr(key, std::move(fallback));
  }

  // Takes over what is stored now. What is wrong in it is logged and left out.
  static void Read();

 private:
  static inline Json appData_ = Json::Record();
  static inline std::vector<Challenge> gameData_;
  static inline std::vector<Challenge> eventData_;
  static inline DateTime serverTimeAtStart_;
  static inline std::string timeRead_;
};

}  // namespace veloria
