#pragma once

#include "games/online/room/OnlineRoomManager.h"

namespace veloria {

// Keeps players with a slow connection from playing. At a card table they can't play their cards, and players who still
// wait for a game have to leave the room. Spectators, players of Ludo and people in talk rooms may have a slow
// connection.
class HandLock {
 public:
  HandLock(OnlineCoreManager& core, OnlineRoomManager& room) : core_(core), room_(room) {}
  // Checks the player's connection; called in every frame.
  void Step();

 private:
  bool IsSlow() const;
  void Lock();

  OnlineCoreManager& core_;
  OnlineRoomManager& room_;
  std::optional<Clock::time_point> slowSince_;
  // When the player is next warned that their connection is too slow. The warning is repeated, so that they see it at
  // their turn, too.
  Clock::time_point nextWord_;
};

}  // namespace veloria
