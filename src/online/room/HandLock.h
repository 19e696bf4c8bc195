#pragma once

#include "online/room/OnlineRoomManager.h"

namespace veloria {

// Keeps players with a slow link from playing for as long as the link is slow: at a table with cards their hand is
// locked, and players who still wait for others have to leave. Spectators, players of Ludo and people in talk rooms may
// be as slow as they like.
class HandLock {
 public:
  HandLock(OnlineCoreManager& core, OnlineRoomManager& room) : core_(core), room_(room) {}
  // Called once a frame.
  void Step();

 private:
  bool IsSlow() const;
  void Lock();

  OnlineCoreManager& core_;
  OnlineRoomManager& room_;
  std::optional<Clock::time_point> slowSince_;
  // When the player is next told that their link is too slow. They are told again and again, so that they know it at
  // their turn, too.
  Clock::time_point nextWord_;
};

}  // namespace veloria
