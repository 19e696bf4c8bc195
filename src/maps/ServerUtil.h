#pragma once

#include "maps/MapCatalogue.h"

namespace veloria {

// Knows whether some maps are played on the match server, where each player's game runs the whole table by itself.
class ServerUtil {
 public:
  // Finds out whether any map is played on the match server. Must be called after the list of maps was read.
  static void CheckVelorNetRoom() {
    hasVelorNetRoom_ = std::ranges::any_of(MapCatalogue::onlineGameModeInfo, [](const OnlineMapRecord& map) {
      return map->isEnable && !map->isRevavIzodaroRoom;
    });
  }
  static bool HasVelorNetRoom() { return hasVelorNetRoom_; }

 private:
  static inline bool hasVelorNetRoom_ = false;
};

}  // namespace veloria
