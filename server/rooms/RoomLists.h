#pragma once

#include "models/backend/Replies.h"
#include "server/rooms/RoomIndex.h"

namespace veloria::server {

// Tells which rooms there are, and how many people are in them.
class RoomLists {
 public:
  RoomLists(Audience& audience, const RoomServices& services, const RoomIndex& rooms)
      : audience_(audience), services_(services), rooms_(rooms) {}

  // Sends a player the rooms that match their search. Returns whether any of these rooms is waiting for players.
  bool Find(const std::string& player, const net::FindRoomsRequestPacket& request) const;
  // Sends a player how many rooms match their search, and how many people are in them.
  void Count(const std::string& player, const net::CounterRequestPacket& request) const;
  // Lists the rooms that anybody may watch now. If `map` is empty, those of all maps are listed.
  std::vector<net::RoomInfo> ToWatch(const std::string& map) const;
  // Counts the rooms and their people, also for each game and each map, but not where everybody has left long ago.
  models::CounterResponse CountAll() const;

 private:
  Audience& audience_;
  const RoomServices& services_;
  const RoomIndex& rooms_;
};

}  // namespace veloria::server
