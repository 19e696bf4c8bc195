#pragma once

#include <mutex>
#include <string>
#include <unordered_map>

#include "base/Clock.h"

namespace veloria::server {

// Tells which players have the game open now: every running game asks for notifications every few seconds.
class Presence {
 public:
  // Notes that a player's game has asked for notifications.
  void Note(const std::string& player);
  bool IsHere(const std::string& player) const;

 private:
  struct Sign {
    Clock::time_point at;
    Clock::duration pause{};  // how long the game had been silent before it asked
  };

  // Games need a moment to find services that have just started. Until then everybody counts as present.
  const Clock::time_point begin_ = Clock::now();
  mutable std::mutex mutex_;
  std::unordered_map<std::string, Sign> last_;
};

}  // namespace veloria::server
