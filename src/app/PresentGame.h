#pragma once

namespace veloria {

// Where the present game is played, or the last one was.
class PresentGame {
 public:
  enum class GameMode { Offline, Online };
  GameMode gameMode = GameMode::Offline;

  bool IsOnline() const { return gameMode == GameMode::Online; }
};

}  // namespace veloria
