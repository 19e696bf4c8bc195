#pragma once

#include "online/room/OnlineRoomManager.h"

namespace veloria {

// Keeps players with a slow link from playing, for as long as it is slow: at a table with cards their hand is locked,
// and anyone who still waits for others has to leave. Spectators, players of Ludo, and people in rooms to talk in may
// be as slow as they like.
class HandLock {
 public:
  HandLock(OnlineCoreManager& core, OnlineRoomManager& room) : core_(core), room_(room) {}
  // Once a frame.
  void Step();

 private:
  bool IsSlow() const;
  void Lock();

  OnlineCoreManager& core_;
  OnlineRoomManager& room_;
  std::optional<Clock::time_point> slowSince_;
  Clock::time_point nextWord_;  // he is told again and again, so that he knows it at his turn, too
};

}  // namespace veloria
