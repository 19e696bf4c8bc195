#pragma once

#include "games/maps/MapCatalogue.h"

namespace veloria {

// Knows whether any map is played on the match server. That server only passes on the players' messages, and each
// player's device runs the game by itself.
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
