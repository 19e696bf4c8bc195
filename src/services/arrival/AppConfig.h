#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/Json.h"

namespace veloria {

// The app configuration, which the back end sends and the device stores. It tells which features are open and which
// versions of the game may be played, and contains the game's settings and catalogues as JSON texts.
struct AppConfig {
  std::string product_id;
  std::string version;  // the newest version of the game
  bool active = false;
  bool force = false;
  std::string data;
  std::string changes;  // what the administrators write about the newest version, in Persian
  std::string server_time;
  double midnight_diff = 0;
  std::string game_data;
  std::string game_event_challenge_data;

  // Reads the configuration from the back end's JSON text. Throws Error if that is impossible.
  static AppConfig FromJson(std::string_view text);
  std::string ToJson() const;
};

// Tells what the app configuration, which the back end sends, allows this version of the game on this platform, for
// example whether it may still be played.
class ConfigRules {
 public:
  explicit ConfigRules(AppConfig config, std::string runningVersion);

  const AppConfig& Config() const { return config_; }
  const Json& AppData() const { return appData_; }

  bool IsRetired() const;  // whether this version may no longer be played
  bool IsNewerThanServices() const;
  bool IsActive() const;  // whether the game is open on this platform
  bool IsForced() const;  // whether players must install the newest version
  // Whether this version of the game may be played. If not, the start-up ends with a notice to the player.
  bool MayPlay() const { return !IsRetired() && IsActive() && !(IsForced() && HasNewVersionMessage()); }
  bool HasOptionalUpdate() const;
  // Whether there is a newer version, and the administrators have written a message about it.
  bool HasNewVersionMessage() const;
  // The address of the game in a store such as "velorPay". If that store has none, this is the direct address, which
  // may be empty.
  std::string MarketLink(std::string_view channel) const;
  // A text from the configuration's settings; empty if it is missing.
  std::string TextOf(const char* key) const { return appData_.GetOr(key, std::string()); }
  bool Flag(const char* key, bool fallback) const { return appData_.GetOr(key, fallback); }

 private:
  std::vector<std::string> ActiveVersions() const;

  AppConfig config_;
  std::string runningVersion_;
  Json appData_ = Json::Record();
};

}  // namespace veloria
