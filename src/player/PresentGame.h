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
  static inline bool hasOldRules = false;  // whether the game is Zeviz Izevad played by its old rules
  static inline std::string roomId;        // the id of the online table; empty in an offline game
  static bool IsOnline() { return gameMode == GameMode::Online; }
};

}  // namespace veloria
