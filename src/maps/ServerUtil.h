#pragma once

#include "maps/MapCatalogue.h"

namespace veloria {

// Whether some maps belong to the match server, at whose tables every game plays for itself.
class ServerUtil {
 public:
  // Looks through the catalogue, when it was read.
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
