#pragma once

#include <functional>
#include <string>

#include "base/Json.h"

namespace veloria {

// The start-up table. It tells where all servers are, how requests are repeated, and whether the game is open at all.
struct RemoteConfig {
  static constexpr const char* local = "Local";  // the version of the table that is shipped with the game
  std::string Version;
  Json Properties;  // the table's entries, all as texts; reading a missing key throws Error
};

// Asks the remote configuration service for the start-up table. If that fails, the caller gets the game's own table.
class RevavIzodaroRemoteConfig {
 public:
  // `onRemoteConfigs` gets the service's table. If the service fails, or if the function throws because of that table,
  // it gets the game's own one. `onError` is called only if the function throws because of the game's own table.
  static void Get(std::function<void(const RemoteConfig&)> onRemoteConfigs,
                  std::function<void(const std::string&)> onError);

  // The table that is shipped with the game, adapted to the address of the services that the program was told.
  static Json DefaultConfig();
  // Whether two addresses of the services mean the same server, even if they are written differently.
  static bool IsSamePlace(const std::string& one, const std::string& other);
};

}  // namespace veloria
