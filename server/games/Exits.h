#pragma once

#include "base/Clock.h"
#include "base/Words.h"
#include "models/room/Notices.h"
#include "server/rooms/Room.h"

namespace veloria::server {

// Shows a notice to a member of a room; it may carry more for their game. Players without a seat there miss it.
void Notify(Room& room, const std::string& player, const Words& words,
            models::Dictionary<std::string, models::Text> extra = nullptr);

// Sends players out who don't leave by themselves. They are told why, and are gone a second later. A player who comes
// in and doesn't say who they are would be there unseen, so they have to go after a while.
class Exits {
 public:
  explicit Exits(Room& room) : room_(room) {}

  void SendOut(const std::string& player, const Words& why);
  // Does as SendOut, but keeps the player's seat: they may come back.
  void SendAway(const std::string& player, const Words& why);
  void ExpectWord(const std::string& player);
  // Stops waiting for this player: they have said who they are, or aren't here any more.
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
