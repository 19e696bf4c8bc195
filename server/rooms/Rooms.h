#pragma once

#include "models/backend/Replies.h"
#include "server/Allowances.h"
#include "server/rooms/Room.h"
#include "server/rooms/Seekers.h"

namespace veloria::server {

// A table that always runs: where one game ends, the next one begins.
struct RunningTable {
  std::string type;  // the class of its rooms
  net::RoomOption option;
  std::size_t seats = 0;
  std::shared_ptr<const residents::Phrases> phrases;  // what is said there; none where a game is played
};

// Where a player has a seat, also while he is away.
struct SeatInRoom {
  std::string room;  // empty when he has none
  bool isGameOver = false;
};

// Makes, finds and ends rooms, and brings what players send to the room they are in. A player has a seat in one room
// at a time.
class Rooms : public Audience {
 public:
  Rooms(net::Loop& loop, House house);

  // Lets people who live here play at these tables for ever, so that there is always something to watch.
  void KeepRunning(std::vector<RunningTable> tables, std::vector<models::RoomOnlinePlayer> residents);
  // A room as it appears in lists, for a player who has a seat in it.
  std::optional<net::RoomInfo> Summary(const std::string& id, const std::string& player) const;
  SeatInRoom SeatOf(const std::string& player) const;
  // Whether a player whom somebody has called to this room may still come to play or talk.
  bool Awaits(const std::string& id, const std::string& player) const;
  // The rooms that anybody may watch now, of one map or, without a name, of all.
  std::vector<net::RoomInfo> ToWatch(const std::string& map) const;
  // Rooms and the people in them, by the categories and maps that their properties name. What is deserted for long only
  // waits for somebody, and isn't counted.
  models::CounterResponse CountAll() const;
  bool IsAtTable(const std::string& player) const;
  // Who has a seat in those rooms, but for the residents.
  std::vector<std::string> Seated() const;
  // Who may have paid for a room that is still there: whoever has a seat in any, and the makers of talks, also of those
  // that they have left.
  std::vector<std::string> Payers() const;
  // Whether nobody has a seat but those who stay away for long, and nobody outside waits for the end of a game. Whoever
  // had one gets back what he has paid when the services end.
  bool AreIdle() const;
  // A player has invited a friend to his room, or the friend has answered. A resident comes, or says that she can't.
  void Await(const std::string& host, const std::string& friendId, bool isAwaited);
  // Takes out of all rooms what the player of a deleted account has said.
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
  // Tells him the rooms that he looks for; false when none of them waits for him.
  bool Find(const std::string& player, const net::FindRoomsRequestPacket& request);
  void Count(const std::string& player, const net::CounterRequestPacket& request);
  // As this player's lists show them. A player who fills his room doesn't fill others' lists: where they are too long,
  // the smallest rooms come first.
  static std::vector<net::RoomInfo> Summaries(std::vector<const Room*> rooms, const std::string& player = {});

  // Whether a resident plays with people who have called her.
  bool IsCalledAway(const std::string& resident) const;
  // Whether she plays with anybody, rather than talk or rest.
  bool IsPlaying(const std::string& resident) const;
  Room* RoomOf(const std::string& player) const;
  // The player's room, when it is the one that a packet names; RoomRefusal otherwise.
  Room& RoomOf(const std::string& player, const net::Text& id);
  // Gives up the player's seat in any room but this one.
  void Move(const std::string& player, const Room& room);
  void Tick();
  // Ends deserted rooms when they take too much together, so that real games keep their place: first those for which
  // nobody can come back, since one player may leave many of them behind, then the largest.
  void ClearDeserted();
  void Remove(const std::string& id);
  void BeginNextGames();

  const House house_;
  Allowances allowances_;
  std::map<std::string, std::unique_ptr<Room>> rooms_;
  std::unordered_map<std::string, std::string> roomIds_;  // by player
  Seekers seekers_{[this](const std::string& player, const auto& search) { return Find(player, search); }};

  struct Running {
    RunningTable table;
    std::string room;
    std::vector<models::RoomOnlinePlayer> players;
    bool Has(const std::string& player) const;
  };
  std::vector<Running> running_;
  std::vector<models::RoomOnlinePlayer> residents_;
  std::vector<models::RoomOnlinePlayer> resting_;  // residents who play nowhere, the longest at rest first
  net::Timer ticks_;
};

}  // namespace veloria::server
