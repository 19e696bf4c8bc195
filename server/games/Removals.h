#pragma once

#include "base/Clock.h"
#include "base/Words.h"
#include "models/room/Notices.h"
#include "server/rooms/Room.h"

namespace veloria::server {

// Shows a notice to a member of a room; it may carry further data for their game. Players who aren't in the room don't
// get it.
void Notify(Room& room, const std::string& player, const Words& words,
            models::Dictionary<std::string, models::Text> extra = nullptr);

// Removes players from a room who don't leave by themselves: they are told why, and removed a second later. Also
// removes newcomers whose games don't tell who they are, since nobody would see them in the room.
class Removals {
 public:
  explicit Removals(Room& room) : room_(room) {}

  void SendOut(const std::string& player, const Words& why);
  // Removes a player from the room like `SendOut`, but keeps their seat, so that they may come back.
  void SendAway(const std::string& player, const Words& why);
  void WatchSilence(const std::string& player);
  // Stops the timer that would remove a newcomer who doesn't tell who they are: they have done so, or have left.
  void Forget(const std::string& player) { silent_.erase(player); }
  void Tick();
  void Keep(Keeper& keeper);

 private:
  Room& room_;
  struct Removal {
    Clock::time_point at;
    bool becomesInactive = false;
    void Keep(Keeper& keeper);
  };
  std::map<std::string, Removal> leaving_;
  std::map<std::string, Removal> silent_;
};

}  // namespace veloria::server
