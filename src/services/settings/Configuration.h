#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/DateTime.h"
#include "base/Json.h"
#include "services/settings/Challenge.h"

namespace veloria {

// The app configuration, a list of settings that the whole game reads. It is the one that the device has stored when
// the game started, or the one that is shipped with the game. If a setting is missing, the code that reads it uses a
// default of its own.
class Configuration {
 public:
  // The settings from the app configuration as a JSON record, which is empty if there are none.
  static const Json& AppData() { return appData_; }
  // `GameData` returns the groups of settings and the catalogues from the app configuration, and `EventData` the timed
  // challenges. Both lists may be empty.
  static const std::vector<Challenge>& GameData() { return gameData_; }
  static const std::vector<Challenge>& EventData() { return eventData_; }
  // Whether a timed challenge runs now, so that players can join it.
  static bool IsChallengeRunning();
  // The server's time. It runs on from the moment at which the server has told it, even while the computer sleeps. If
  // the server has never told it, this is the device's own time.
  static DateTime ServerTime();
  static void SetServerTime(DateTime now);
  // Whether the online lobby is open: 0 means that it is closed.
  static int OnlineActive() { return Setting("online_active", 0); }

  // Reads a setting in the type of `fallback`, which is used if the setting is missing or can't be read.
  template <typename T>
  static T Setting(std::string_view key, T fallback) {
    return appData_.GetOr(key, std::move(fallback));
  }

  // Reads the stored configuration. Mistakes in it are logged and left out.
  static void Read();

 private:
  static inline Json appData_ = Json::Record();
  static inline std::vector<Challenge> gameData_;
  static inline std::vector<Challenge> eventData_;
  static inline DateTime serverTimeAtStart_;
  static inline std::string timeRead_;
};

}  // namespace veloria
