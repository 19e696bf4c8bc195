#pragma once

#include <cstdint>
#include <string>

namespace veloria {

// Where the match server is, and which versions this game speaks with others.
struct VelorNetConfig {
  std::string hostAddress;
  std::uint16_t port = 0;
  std::string bundleId;
  float appVersion = 0;
  float duelVersion = 0;
  float unoVersion = 0;  // of Zeviz Izevad, too

  // The versions, as they ship with the game.
  static const VelorNetConfig& Shipped();
};

}  // namespace veloria
