#pragma once

#include <map>
#include <set>
#include <string>

#include "base/Clock.h"
#include "server/rooms/RoomServices.h"

namespace veloria::server {

// Tells friends from the last game that a table waits for them, since they may not know: they still look at the result,
// or have gone elsewhere. Each of them gets the usual invitation once, from a friend at the table, and again if they
// have come and then closed their game.
class FriendCalls {
 public:
  FriendCalls(const Room& room, const RoomServices& services, const models::RoomMetaData& meta)
      : room_(room), services_(services), meta_(meta) {}

  // Calls those who are missing. `here` says since when each player has waited at the table.
  void Call(const std::map<std::string, Clock::time_point>& here, const std::set<std::string>& missing);
  // Notes that a friend says no to an invitation from this player. Returns false if they weren't called so.
  bool TakeRefusal(const std::string& host, const std::string& friendId);
  void Keep(Keeper& keeper);

 private:
  const Room& room_;
  const RoomServices& services_;
  const models::RoomMetaData& meta_;
  std::map<std::string, std::string> hosts_;  // for each friend who was called: in whose name
  // Who can't call whom, since they aren't friends, or the one doesn't want to hear from the other.
  std::set<std::pair<std::string, std::string>> apart_;
};

}  // namespace veloria::server
