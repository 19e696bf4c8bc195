#pragma once

#include <string_view>
#include <vector>

#include "base/Json.h"
#include "base/Log.h"
#include "progression/Challenge.h"

namespace veloria {

// The app configuration that the start-up stored, or the one that ships with the game, as the whole game reads it.
// Every reader has its own fall-back for what is missing.
class Configuration {
 public:
  // Server-tunable settings by key; a record without members when there are none.
  const Json& AppData() const { return appData_; }
  // The keyed store of tunable records, and the event challenges; empty when there are none.
  const std::vector<Challenge>& GameData() const { return gameData_; }
  const std::vector<Challenge>& EventData() const { return eventData_; }
  // Non-zero when the online lobby is open.
  int OnlineActive() const { return onlineActive_; }

  // One setting in the kind of its fall-back, which also stands in for what can't be read.
  template <typename T>
  T Setting(std::string_view key, T fallback) const {
    try {
      return appData_.Get(key, fallback);
    } catch (const std::exception&) {
      return fallback;
    }
  }

 protected:
  // What is wrong is logged and left out.
  void ReadConfiguration();

 private:
  Json appData_ = Json::Record();
  std::vector<Challenge> gameData_;
  std::vector<Challenge> eventData_;
  int onlineActive_ = 0;
};

}  // namespace veloria
