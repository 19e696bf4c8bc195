#pragma once

#include <cstdint>
#include <string>

namespace veloria {

// The address of the server for online matches, and version numbers of this game.
struct VelorNetConfig {
  std::string hostAddress;
  std::uint16_t port = 0;
  std::string bundleId;
  float appVersion = 0;
  float duelVersion = 0;
  float unoVersion = 0;  // the version of the rules for Uno and similar games that this program knows

  // The address and the version numbers that are shipped with the game.
  static const VelorNetConfig& Shipped();
};

}  // namespace veloria
