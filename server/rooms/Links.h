#pragma once

#include "server/core/Allowances.h"
#include "server/rooms/RoomIndex.h"

namespace veloria::server {

// The way to somebody's room for friends who have got a link.
struct RoomLink {
  std::string room;
  std::string map;
  std::string host;
  std::string invitation;                         // what an invitation to the room holds, as JSON
  bool hasBegun = false;                          // whether friends who come now can only watch
  std::optional<Clock::time_point> endedAt = {};  // when the room has ended, unless its host sits at another by now
  // The players whom the host's tables have awaited, and who haven't come since. `unnamed` counts those of them whose
  // game was still loading.
  std::set<std::string> missed = {};
  int unnamed = 0;
  void Keep(Keeper& keeper);
};

// The links by which friends come to a player's room. Each is known by its code, and leads on to its host's next table
// on the same map.
class Links {
 public:
  Links(const RoomServices& services, const RoomIndex& rooms) : services_(services), rooms_(rooms) {}

  // Returns the code of the link to this player's room, which is always the same. Empty when the player has no seat.
  std::string Make(const std::string& host, const std::string& invitation);
  // Finds where a link leads; nothing when the room has ended, or its host has left.
  std::optional<RoomLink> Find(const std::string& code) const;
  // Notes that a player comes by this link. Tells whether all seats are taken, and the game has yet to begin.
  bool Follow(const std::string& code, const std::string& player);
  // Notes that somebody at this address has opened the link whose code begins so, but that their game still loads.
  void ExpectGuest(const std::string& beginning, const std::string& address);

  // Notes that a player has entered a room. Their links lead there from now on, if it offers the same game.
  void OnEntered(const std::string& player, const Room& room);
  // Notes that a room has ended. Its links wait a while for their host's next table.
  void OnEnded(const std::string& room);

  // --- What outlives the services, with the room to which it belongs ---
  std::map<std::string, RoomLink> To(const Room& room) const;
  void Resume(std::map<std::string, RoomLink> links) { links_.merge(links); }

 private:
  const RoomServices& services_;
  const RoomIndex& rooms_;
  std::map<std::string, RoomLink> links_;  // by their codes
  Allowances allowances_;
};

}  // namespace veloria::server
