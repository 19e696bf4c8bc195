#pragma once

#include "base/Clock.h"
#include "base/Words.h"
#include "models/room/Notices.h"
#include "server/rooms/Room.h"

namespace veloria::server {

// Shows a member of a room a notice, which may carry more for his game. Somebody without a seat there misses it.
void Notify(Room& room, const std::string& player, const Words& words,
            models::Dictionary<std::string, models::Text> extra = nullptr);

// Players who are sent out: each is told why, and is gone a second later.
class Exits {
 public:
  explicit Exits(Room& room) : room_(room) {}

  void SendOut(const std::string& player, const Words& why);
  void Tick();

 private:
  Room& room_;
  std::map<std::string, Clock::time_point> leaving_;
};

}  // namespace veloria::server
