#pragma once

#include "base/Clock.h"
#include "base/Words.h"
#include "models/room/Notices.h"
#include "server/rooms/Room.h"

namespace veloria::server {

// Shows a member of a room a notice, which may carry more for his game. Somebody without a seat there misses it.
void Notify(Room& room, const std::string& player, const Words& words,
            models::Dictionary<std::string, models::Text> extra = nullptr);

// Players who leave without wishing it. Whoever is sent out is told why, and is gone a second later. Whoever comes in
// and doesn't say who he is would be there unseen, so he goes after a while.
class Exits {
 public:
  explicit Exits(Room& room) : room_(room) {}

  void SendOut(const std::string& player, const Words& why);
  // Does as SendOut, but keeps the player's seat: they may come back.
  void SendAway(const std::string& player, const Words& why);
  void ExpectWord(const std::string& player);
  // He has said it, or isn't here any more.
  void Forget(const std::string& player) { silent_.erase(player); }
  void Tick();

 private:
  Room& room_;
  struct Exit {
    Clock::time_point at;
    bool becomesInactive = false;
  };
  std::map<std::string, Exit> leaving_;
  std::map<std::string, Exit> silent_;
};

}  // namespace veloria::server
