#pragma once

#include "models/backend/Replies.h"
#include "server/core/Allowances.h"
#include "server/core/KeptRooms.h"
#include "server/rooms/Room.h"
#include "server/rooms/Seekers.h"

namespace veloria::server {

// A table at which residents play without end: when one game is over, the next one begins.
struct RunningTable {
  std::string type;  // the class of rooms to which the table belongs; it decides which game is played
  net::RoomOption option;
  std::size_t seats = 0;
  // The chat lines of the residents in a talk room; null for tables where a game is played.
  std::shared_ptr<const talk::Phrases> phrases;
};

// Tells in which room a player has a seat. Players keep their seat while they are away for a moment.
struct SeatInRoom {
  std::string room;  // the id of the room in which the player has a seat; empty when they have none
  bool isGameOver = false;
};

// The way to somebody's room for friends who have got a link. It leads on to the host's next table on the same map.
struct RoomLink {
  std::string room;
  std::string map;
  std::string host;
  std::string invitation;                         // what an invitation to the room holds, as JSON
  bool hasBegun = false;                          // whether friends who come now can only watch
  std::optional<Clock::time_point> endedAt = {};  // when the room has ended, unless its host sits at another by now
  void Keep(Keeper& keeper);
};

// The table or talk room at which a player is now.
struct PresentTable {
  // The room and the map, if anybody may watch its game now; otherwise empty.
  std::string watchedRoom, watchedMap;
};

// Makes, finds and ends rooms, and brings what players send to the room in which they are. A player has a seat in one
// room at a time.
class Rooms : public Audience {
 public:
  Rooms(net::Loop& loop, RoomServices services);

  // Lets residents play at these tables without end, so that there is always a game to watch.
  void KeepRunning(std::vector<RunningTable> tables, std::vector<models::RoomOnlinePlayer> residents);
  // Describes a room as this player sees it in a list of rooms. The player must have a seat in it.
  std::optional<net::RoomInfo> Summary(const std::string& id, const std::string& player) const;
  SeatInRoom SeatOf(const std::string& player) const;
  // Where a player is now; nothing when they sit nowhere. Residents who only play among themselves count as free, since
  // they come when they are called.
  std::optional<PresentTable> TableOf(const std::string& player) const;
  // Whether a player's invitation to this room is still valid, so that they can come in.
  bool Awaits(const std::string& id, const std::string& player) const;
  // Lists the rooms that anybody may watch now. If `map` is empty, those of all maps are listed.
  std::vector<net::RoomInfo> ToWatch(const std::string& map) const;
  // Counts the rooms and the people in them: all together, for each game, and for each map. Rooms that everybody has
  // left long ago aren't counted.
  models::CounterResponse CountAll() const;
  bool IsAtTable(const std::string& player) const;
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
  // The code of the link by which friends come to this player's room, and to those where they play on. Empty when the
  // player has no seat.
  std::string LinkTo(const std::string& host, const std::string& invitation);
  // Finds where a link leads; nothing when the room has ended, or its host has left.
  std::optional<RoomLink> FindLink(const std::string& code) const;
  // Notes that a player comes by this link. Tells whether all seats are taken, and the game has yet to begin.
  bool FollowLink(const std::string& code, const std::string& player);
  // Notes that somebody has opened the link whose code begins so, but that their game still loads.
  void ExpectGuest(const std::string& beginning);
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

  void Handle(const std::string& player, const net::Envelope& request);
  void Create(const std::string& player, const std::string& id, const net::Text& type,
              const std::optional<net::RoomOption>& option);
  void Join(const std::string& player, Room& room, const net::Text& password);
  void JoinOrCreate(const std::string& player, const net::JoinOrCreateRoomRequestPacket& request);
  // Sends a player the list of rooms that match their search. Returns whether any of these rooms is waiting for
  // players.
  bool Find(const std::string& player, const net::FindRoomsRequestPacket& request);
  void Count(const std::string& player, const net::CounterRequestPacket& request);
  // Describes rooms for the list that this player sees. If the list would get too long for one message, the rooms with
  // the shortest descriptions come first, and the others are left out.
  static std::vector<net::RoomInfo> Summaries(std::vector<const Room*> rooms, const std::string& player = {});

  // Finds a resident who is free to take a seat at a table. Those who come along from the last game of its people are
  // first, then friends of theirs. Of the others it is the one whose level is nearest, among those who have played with
  // people longest ago.
  std::optional<Newcomer> FindCompany(const Vacancy& seat);
  // Finds a resident for a table at which members of one clan meet. They may even sit at a table where residents play
  // among themselves.
  std::optional<Newcomer> FindClanMate(const Vacancy& seat);
  void NoteVisit(const std::string& resident, const std::string& room);
  // The id of the room in which a resident plays with people, or to which they are on their way; empty when there is
  // none.
  std::string VisitedBy(const std::string& resident) const;
  // Whether a resident sits at a table with a game, instead of talking or resting.
  bool IsPlaying(const std::string& resident) const;
  // Brings the rooms back that outlive the services which ran before.
  void Resume();
  bool Resume(const std::string& id, const std::string& state);
  KeptRooms::Entry Keep(Room& room);
  Room* RoomOf(const std::string& player) const;
  // Finds the room in which a player has a seat; throws RoomRefusal if a packet of theirs names another one.
  Room& RoomOf(const std::string& player, const net::Text& id);
  // Removes the player from all rooms other than this one, since a player can be in one room only.
  void Move(const std::string& player, const Room& room);
  // Lets a player's links lead to the room that they have just entered, if it offers the same game.
  void LeadLinksOn(const std::string& player, const Room& room);
  void Tick();
  // Deletes rooms that everybody has left when these rooms together take too much memory. Rooms for which nobody waits
  // are deleted first, and the largest of them before the others.
  void ClearDeserted();
  void Remove(const std::string& id);
  void BeginNextGames();

  RoomServices services_;
  Allowances allowances_;
  std::map<std::string, std::unique_ptr<Room>> rooms_;
  std::map<std::string, RoomLink> links_;                 // by their codes
  std::unordered_map<std::string, std::string> roomIds_;  // the id of the room in which each player has a seat
  Seekers seekers_{[this](const std::string& player, const auto& search) { return Find(player, search); }};

  struct Running {
    RunningTable table;
    std::string room;
    std::vector<models::RoomOnlinePlayer> players;
    bool Has(const std::string& player) const;
  };
  std::vector<Running> running_;
  std::vector<Running> resumed_;  // tables of residents that outlive the services which ran before
  std::vector<models::RoomOnlinePlayer> residents_;
  // Residents who don't play among themselves.
  std::vector<models::RoomOnlinePlayer> resting_;
  // The last time that a resident has played with people.
  struct Visit {
    std::string room;
    int number = 0;  // all such visits are counted; 0 for whoever hasn't played with people yet
  };
  std::map<std::string, Visit> visits_;
  int lastVisit_ = 0;
  std::set<std::string> kept_;  // the rooms that are in the file of those that outlive the services
  net::Timer ticks_;
};

}  // namespace veloria::server
