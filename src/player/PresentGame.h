#pragma once

#include <string>

#include "models/room/Types.h"

namespace veloria {

// Tells at which table the present game is played, and whether it is an online game. Between games, it tells this about
// the last one.
class PresentGame {
 public:
  enum class GameMode { Offline, Online };
  static inline GameMode gameMode = GameMode::Offline;
  static inline models::MapType map = models::MapType::None;
  static inline bool hasOldRules = false;  // whether the present game is Zeviz Izevad, played by its old rules
  // The id of the online table at which the present game is played; empty in an offline game.
  static inline std::string roomId;
  static bool IsOnline() { return gameMode == GameMode::Online; }
};

}  // namespace veloria
