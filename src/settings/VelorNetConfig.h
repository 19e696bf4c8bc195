#pragma once

#include <cstdint>
#include <string>

namespace veloria {

// The address of the server for online matches, and the version numbers of this game that are reported to it.
struct VelorNetConfig {
  std::string hostAddress;
  std::uint16_t port = 0;
  std::string bundleId;
  float appVersion = 0;
  float duelVersion = 0;
  float unoVersion = 0;  // the version of the game Uno, which is also reported for the game Zeviz Izevad

  // The address and the version numbers that are shipped with the game.
  static const VelorNetConfig& Shipped();
};

}  // namespace veloria
