#pragma once

#include "server/core/Allowances.h"
#include "server/core/KeptRooms.h"
#include "server/rooms/Links.h"
#include "server/rooms/ResidentSeats.h"
#include "server/rooms/RoomLists.h"
#include "server/rooms/Seekers.h"

namespace veloria::server {

// Tells in which room a player has a seat. Players keep their seat while they are away for a moment.
struct SeatInRoom {
  std::string room;  // the id of the room in which the player has a seat; empty when they have none
  bool isGameOver = false;
};

// The table or talk room at which a player is now.
struct PresentTable {
  // The room and the map, if anybody may watch its game now; otherwise empty.
  std::string watchedRoom, watchedMap;
};

// Makes and ends rooms, and brings what players send to the room in which they are.
class Rooms : public Audience {
 public:
  Rooms(net::Loop& loop, RoomServices services);

  Links& GetLinks() { return links_; }
  ResidentSeats& GetResidents() { return residents_; }
  const RoomLists& GetLists() const { return lists_; }

  // Describes a room as this player sees it in a list of rooms. The player must have a seat in it.
  std::optional<net::RoomInfo> Summary(const std::string& id, const std::string& player) const;
  SeatInRoom SeatOf(const std::string& player) const;
  // Where a player is now; nothing when they sit nowhere. Residents who only play among themselves count as free, since
  // they come when they are called.
  std::optional<PresentTable> TableOf(const std::string& player) const;
  // Whether a player's invitation to this room is still valid, so that they can come in.
  bool Awaits(const std::string& id, const std::string& player) const;
  // The players who have a seat in a room, except for residents and for rooms that everybody has left long ago.
  std::vector<std::string> Seated() const;
  // Keeps those rooms that have changed, so that they outlive the services.
  void KeepRooms();
  // The players who may have paid for a room that ends with the services.
  std::vector<std::string> Payers() const;
  // Whether the server can stop without interrupting anybody: all players with a seat have been away for long, and
  // nobody outside waits for the end of a game. Players get back what they have paid for their rooms.
  bool AreIdle() const;
  // Tells a player's room that they have invited a friend, or that the friend has answered. A friend who is a resident
  // comes, or answers that they can't.
  void NoteInvitation(const std::string& host, const std::string& friendId, bool isOpen);
  // Notes that a player has come to the lobby, where they look for a game.
  void EnterLobby(const std::string& player) { services_.companions->EnterLobby(player); }
  // Called when one of these players has blocked the other.
  void Separate(const std::string& player, const std::string& other);
  // Removes from all rooms what the player of a deleted account has said.
  void Forget(const std::string& player);

 private:
  void OnArrived(const std::string& player, net::RemoteConfigPacket& config) override;
  void OnRequest(const std::string& player, const net::Envelope& request) override;
  void OnGone(const std::string& player) override;

  // Refuses what a player asks too often, and the way into any room to whom it is closed.
  void RequireRight(const std::string& player, Action action);
  void Handle(const std::string& player, const net::Envelope& request);
  // If a player who looks for a table wants their friends from the last game to come along, notes that. Removes this
  // wish from the table's properties, since no table has it.
  void BringCompany(const std::string& player, net::TextMap& properties);
  // Brings what a player sends to the room in which they are.
  void HandleInRoom(const std::string& player, const net::Envelope& request);
  void Create(const std::string& player, const std::string& id, const net::Text& type,
              const std::optional<net::RoomOption>& option);
  void Join(const std::string& player, Room& room, const net::Text& password);
  void JoinOrCreate(const std::string& player, const net::JoinOrCreateRoomRequestPacket& request);

  // Brings a room back that outlives the services which ran before. False when it can't go on.
  bool Resume(const std::string& id, const std::string& state);
  KeptRooms::Entry Keep(Room& room);
  // Removes the player from all rooms other than this one, since a player can be in one room only.
  void Move(const std::string& player, const Room& room);
  void Tick();
  // Deletes rooms that everybody has left if they take too much memory: the largest first, but awaited ones last.
  void ClearDeserted();
  void Remove(const std::string& id);

  RoomServices services_;
  Allowances allowances_;
  RoomIndex rooms_;
  Links links_{rooms_};
  ResidentSeats residents_{*this, services_, rooms_};
  const RoomLists lists_{*this, services_, rooms_};
  Seekers seekers_{[this](const std::string& player, const auto& search) { return lists_.Find(player, search); }};
  std::set<std::string> kept_;  // the rooms that are in the file of those that outlive the services
  net::Timer ticks_;
};

}  // namespace veloria::server
