#pragma once

#include <cstdint>
#include <string>

namespace veloria {

// The address of the match server, and the versions of this game that it is told.
struct VelorNetConfig {
  std::string hostAddress;
  std::uint16_t port = 0;
  std::string bundleId;
  float appVersion = 0;
  float duelVersion = 0;
  float unoVersion = 0;  // for Zeviz Izevad, too

  // The versions that are shipped with the game.
  static const VelorNetConfig& Shipped();
};

}  // namespace veloria
