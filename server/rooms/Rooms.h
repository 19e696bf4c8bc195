#pragma once

#include "models/backend/Replies.h"
#include "server/Allowances.h"
#include "server/rooms/Room.h"
#include "server/rooms/Seekers.h"

namespace veloria::server {

// A table at which computer-run players play without end: when one game is over, the next one begins.
struct RunningTable {
  std::string type;  // the class of rooms to which the table belongs, which decides its game
  net::RoomOption option;
  std::size_t seats = 0;
  // What computer-run players say in a talk room; none where a game is played.
  std::shared_ptr<const residents::Phrases> phrases;
};

// The room in which a player has a seat, also while they are away.
struct SeatInRoom {
  std::string room;  // the id of the player's room; empty when they have no seat
  bool isGameOver = false;
};

// Makes, finds and ends rooms, and brings what players send to the room in which they are. A player has a seat in one
// room at a time.
class Rooms : public Audience {
 public:
  Rooms(net::Loop& loop, House house);

  // Lets computer-run players play at these tables without end, so that there is always a game to watch.
  void KeepRunning(std::vector<RunningTable> tables, std::vector<models::RoomOnlinePlayer> residents);
  // A room as it appears in lists, for a player who has a seat in it.
  std::optional<net::RoomInfo> Summary(const std::string& id, const std::string& player) const;
  SeatInRoom SeatOf(const std::string& player) const;
  // Whether a player who was invited to this room may still come to play or talk.
  bool Awaits(const std::string& id, const std::string& player) const;
  // The rooms that anybody may watch now, of one map or, without a name, of all.
  std::vector<net::RoomInfo> ToWatch(const std::string& map) const;
  // The number of rooms and of the people in them, by the categories and maps that their properties name. Rooms that
  // have been deserted for long only wait for somebody, and aren't counted.
  models::CounterResponse CountAll() const;
  bool IsAtTable(const std::string& player) const;
  // The players who have a seat in these rooms, except for computer-run ones.
  std::vector<std::string> Seated() const;
  // The players who may have paid for a room that still exists: those who have a seat in any room, and the makers of
  // talks, also of those that they have left.
  std::vector<std::string> Payers() const;
  // Whether nobody has a seat except players who stay away for long, and nobody outside waits for the end of a game.
  // These players get back what they have paid when the server stops.
  bool AreIdle() const;
  // Tells a player's room that they have invited a friend, or that the friend has answered. A computer-run friend
  // comes, or answers that they can't.
  void Await(const std::string& host, const std::string& friendId, bool isAwaited);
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
  // Sends a player the list of rooms for which they have asked; false when none of these rooms waits for them.
  bool Find(const std::string& player, const net::FindRoomsRequestPacket& request);
  void Count(const std::string& player, const net::CounterRequestPacket& request);
  // Rooms in the form in which this player's lists have them. One large room must not fill the lists: if they are too
  // long, the smallest rooms come first.
  static std::vector<net::RoomInfo> Summaries(std::vector<const Room*> rooms, const std::string& player = {});

  // Whether a computer-run player plays at a table to which people have invited them.
  bool IsCalledAway(const std::string& resident) const;
  // Whether a computer-run player sits at a table with a game, instead of talking or resting.
  bool IsPlaying(const std::string& resident) const;
  Room* RoomOf(const std::string& player) const;
  // Finds the room in which a player has a seat; throws RoomRefusal if a packet of theirs names another one.
  Room& RoomOf(const std::string& player, const net::Text& id);
  // Removes the player from their seat in every room except this one.
  void Move(const std::string& player, const Room& room);
  void Tick();
  // Ends deserted rooms when all of them together take too much memory, so that real games keep their place: first
  // those to which nobody can come back, since one player may leave many of them behind, then the largest.
  void ClearDeserted();
  void Remove(const std::string& id);
  void BeginNextGames();

  const House house_;
  Allowances allowances_;
  std::map<std::string, std::unique_ptr<Room>> rooms_;
  std::unordered_map<std::string, std::string> roomIds_;  // the id of the room in which each player has a seat
  Seekers seekers_{[this](const std::string& player, const auto& search) { return Find(player, search); }};

  struct Running {
    RunningTable table;
    std::string room;
    std::vector<models::RoomOnlinePlayer> players;
    bool Has(const std::string& player) const;
  };
  std::vector<Running> running_;
  std::vector<models::RoomOnlinePlayer> residents_;
  // Computer-run players who play nowhere; those who have rested longest come first.
  std::vector<models::RoomOnlinePlayer> resting_;
  net::Timer ticks_;
};

}  // namespace veloria::server
