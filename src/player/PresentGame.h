#pragma once

namespace veloria {

// Where the present game is played, or the last one was.
class PresentGame {
 public:
  enum class GameMode { Offline, Online };
  static inline GameMode gameMode = GameMode::Offline;
  static bool IsOnline() { return gameMode == GameMode::Online; }
};

}  // namespace veloria
