#pragma once

#include "server/core/Allowances.h"
#include "server/rooms/RoomIndex.h"

namespace veloria::server {

// The way to somebody's room for friends who have got a link.
struct RoomLink {
  std::string room;  // empty while the link's host sits at no table to which it leads
  std::string map;
  std::string host;
  std::string invitation;                     // what an invitation to the room holds, as JSON
  bool hasBegun = false;                      // whether friends who come now can only watch
  Clock::time_point seatedAt = Clock::now();  // when the host was last seen in a room
  // The players whom the host's tables have awaited, and who haven't come since. `unnamed` counts those of them whose
  // game was still loading.
  std::set<std::string> missed = {};
  int unnamed = 0;
  void Keep(Keeper& keeper);
};

// The links by which friends come to a player, each known by its code. A link belongs to its host: it leads to whatever
// table they sit at, and ends when they have sat at none for an hour.
class Links {
 public:
  explicit Links(const RoomIndex& rooms) : rooms_(rooms) {}

  // Returns the code of this player's link, which is always the same. Empty when the player has no seat.
  std::string Make(const std::string& host, const std::string& invitation);
  // Finds where a link leads now; nothing when there is no such link.
  std::optional<RoomLink> Find(const std::string& code) const;
  // Notes that a player comes by this link. Tells whether all seats are taken, and the game has yet to begin.
  bool Follow(const std::string& code, const std::string& player);
  // Notes that somebody at this address has opened the link whose code begins so, but that their game still loads.
  void ExpectGuest(const std::string& beginning, const std::string& address);

  // Notes that a player has entered a room.
  void OnEntered(const std::string& player, const Room& room);
  // Ends the links of those who play no more. Called regularly.
  void Tick();

  // --- What outlives the services, with the room in which the link's host is ---
  std::map<std::string, RoomLink> To(const Room& room) const;
  void Resume(std::map<std::string, RoomLink> links) { links_.merge(links); }

 private:
  // The room to which a link leads now; null when there is none.
  Room* RoomOf(const RoomLink& link) const;

  const RoomIndex& rooms_;
  std::map<std::string, RoomLink> links_;  // by their codes; each with the room in which it was last made
  Clock::time_point nextLook_;
  Allowances allowances_;
};

}  // namespace veloria::server
