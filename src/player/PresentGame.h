#pragma once

#include <string>

#include "models/room/Types.h"

namespace veloria {

// Tells where the present game is played. Between games, it tells about the last one.
class PresentGame {
 public:
  enum class GameMode { Offline, Online };
  static inline GameMode gameMode = GameMode::Offline;
  static inline models::MapType map = models::MapType::None;
  static inline bool hasOldRules = false;  // see OnlineGameModeInfo
  static inline std::string roomId;        // only for an online table
  static bool IsOnline() { return gameMode == GameMode::Online; }
};

}  // namespace veloria
