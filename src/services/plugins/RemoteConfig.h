#pragma once

#include <functional>
#include <string>

#include "base/Json.h"
#include "net/http/Client.h"

namespace veloria {

// The start-up table, a list of settings that the game loads first. It tells the addresses of all servers, how failed
// requests are repeated, and whether the game is open at all.
struct RemoteConfig {
  static constexpr const char* local = "Local";  // the version name of the start-up table that is shipped with the game
  std::string Version;
  Json Properties;  // the entries of the start-up table, all as texts; reading a missing key throws Error
  http::ErrorType Error = http::ErrorType::None;  // why no server has answered, if the table is the game's own
};

// Asks a server for the start-up table. If that fails, the table that is shipped with the game is used.
class RevavIzodaroRemoteConfig {
 public:
  // `onRemoteConfigs` gets the start-up table from the server. If the server doesn't answer, or `onRemoteConfigs`
  // throws an exception, it is called with the table that is shipped with the game. If it throws again, `onError` is
  // called.
  static void Get(std::function<void(const RemoteConfig&)> onRemoteConfigs,
                  std::function<void(const std::string&)> onError);

  // The start-up table that is shipped with the game. If the program was started with the address of other servers, the
  // table contains that address.
  static Json DefaultConfig();
  // Whether two addresses name the same server, even if they are written differently.
  static bool IsSamePlace(const std::string& one, const std::string& other);
};

}  // namespace veloria
