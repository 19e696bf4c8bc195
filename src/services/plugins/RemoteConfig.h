#pragma once

#include <functional>
#include <string>

#include "base/Json.h"

namespace veloria {

// The start-up table: where every server is, how requests are repeated, and whether the game is open at all.
struct RemoteConfig {
  static constexpr const char* local = "Local";  // the version of the table that ships with the game
  std::string Version;
  Json Properties;  // all values are texts; a missing key throws Error
};

// Asks the remote configuration service for the table. Whatever goes wrong, the caller gets one it can use.
class RevavIzodaroRemoteConfig {
 public:
  // The game's own table is delivered when the service fails, and also when `onRemoteConfigs` throws over what the
  // service sent. `onError` hears only what it throws over the game's own.
  static void Get(std::function<void(const RemoteConfig&)> onRemoteConfigs,
                  std::function<void(const std::string&)> onError);

  // The table that ships with the game, for services at the address that the program was told.
  static Json DefaultConfig();
  // Whether two such addresses mean the same, however they are written.
  static bool IsSamePlace(const std::string& one, const std::string& other);
};

}  // namespace veloria
