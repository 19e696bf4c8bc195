#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/Json.h"

namespace veloria {

// The app configuration as the back end sends it and the device keeps it: what is open, which versions may play, and
// the settings and records of the whole game as JSON texts.
struct AppConfig {
  std::string product_id;
  std::string version;  // the newest one
  bool active = false;
  bool force = false;
  std::string data;
  std::string changes;  // the administrator's message in Persian
  std::string server_time;
  double midnight_diff = 0;
  std::string game_data;
  std::string game_event_challenge_data;

  // Throws Error when the text is no such record.
  static AppConfig FromJson(std::string_view text);
  std::string ToJson() const;
};

// What the configuration says to this version on this platform.
class ConfigRules {
 public:
  explicit ConfigRules(AppConfig config, std::string runningVersion);

  const AppConfig& Config() const { return config_; }
  const Json& AppData() const { return appData_; }

  bool IsRetired() const;  // this version may not play any more
  bool IsActive() const;   // the game is open on this platform
  bool IsForced() const;   // the newest version must be taken
  // Whether a start goes on at all.
  bool MayPlay() const { return !IsRetired() && IsActive() && !(IsForced() && HasNewVersionMessage()); }
  bool HasOptionalUpdate() const;
  // There is a newer version, and the administrator wrote about it.
  bool HasNewVersionMessage() const;
  // The store page of a channel such as "velorPay"; the direct one when it has none, empty when there is none at all.
  std::string MarketLink(std::string_view channel) const;
  // A text of the settings, empty when it is missing.
  std::string TextOf(const char* key) const { return appData_.GetOr(key, std::string()); }
  bool Flag(const char* key, bool fallback) const { return appData_.GetOr(key, fallback); }

 private:
  std::vector<std::string> ActiveVersions() const;

  AppConfig config_;
  std::string runningVersion_;
  Json appData_ = Json::Record();
};

}  // namespace veloria
