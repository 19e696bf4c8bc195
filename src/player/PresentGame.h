#pragma once

#include <string>

#include "models/room/Types.h"

namespace veloria {

// Where the present game is played, or the last one was.
class PresentGame {
 public:
  enum class GameMode { Offline, Online };
  static inline GameMode gameMode = GameMode::Offline;
  static inline models::MapType map = models::MapType::None;
  static inline bool hasOldRules = false;  // see OnlineGameModeInfo
  static inline std::string roomId;        // of a table of people
  static bool IsOnline() { return gameMode == GameMode::Online; }
};

}  // namespace veloria
