#pragma once

#include <deque>
#include <map>
#include <optional>
#include <string>

#include "base/Clock.h"

namespace veloria::server {

// Limits how quickly people enter a room, since everybody in it is told of each coming and going. Accounts that come
// and go all the time could otherwise keep the others busy, or never let their game begin.
class Newcomers {
 public:
  // Whether the room takes this player now. Whoever has been here a moment ago counts as a stranger only while few
  // others come, so that a few players who return again and again leave places for everybody else. `more` places are
  // kept for people like this player.
  bool HasPlaceFor(const std::string& player, int more = 0) const;
  void Enter(const std::string& player);
  void Leave(const std::string& player);
  // Notes that somebody in the room has invited this player, whom the limit then doesn't concern.
  void Invite(const std::string& player);

 private:
  struct Visit {
    std::string player;
    Clock::time_point since;
    std::optional<Clock::time_point> leftAt;
    // Whether the player has left almost at once, or has only just come.
    bool IsShort() const;
  };
  std::deque<Visit> visits_;            // everybody who has entered in the last minute
  std::map<std::string, int> invited_;  // how often each invited player may still come and go
};

}  // namespace veloria::server
