#pragma once

#include <deque>

#include "base/Random.h"
#include "base/Words.h"
#include "server/games/Call.h"
#include "server/games/Pushes.h"

namespace veloria::server {

// The player with this id in a list of them; none when it has no such player.
models::RoomOnlinePlayer* Find(models::List<models::RoomOnlinePlayer>& players, const std::string& id);

// How somebody who comes in presents himself. What isn't his to say is left out.
models::RoomOnlinePlayer ReadProfile(const RoomCall& call);

// Fills the seats of a table: with the persons who come, and where none come with computer players, who give way again
// when somebody does.
class WaitingRoom {
 public:
  // After this time the game begins with computer players, even if friends are still awaited.
  static constexpr std::chrono::seconds longestPatience{45};

  WaitingRoom(const House& house, Pushes& pushes, models::RoomMetaData& meta, models::RoomPlayersData& players,
              Random& random)
      : house_(house), pushes_(pushes), meta_(meta), players_(players.onlinePlayers), data_(players), random_(random) {}

  // Takes the computer players that the creator brought out of the room's records, where they would be betrayed.
  void TakeComputerPlayers();
  // One who isn't at the table yet, or none.
  std::optional<models::RoomOnlinePlayer> NextComputerPlayer() const;

  // Whether somebody here has invited this player and still waits for them.
  bool IsAwaited(const std::string& player) const;
  // Whether there is one for a newcomer. Somebody whom these people have invited may find one yet when they wait for
  // nobody else.
  bool HasPlace() const { return HasPlaceFor({}); }
  bool HasPlaceFor(const std::string& player) const;
  // Somebody came in, and will say next who he is.
  void Expect(const std::string& player);
  // A friend was invited, or has answered. Until he does, a place is left for him, though not for long. Without a name
  // it is whoever reads the chat.
  void Await(const std::string& host, const std::string& friendId, bool isAwaited);
  // A resident is called, and comes a little later, for as long as one of those who have called her is here. False when
  // there is no place for her.
  bool CallOver(const std::string& host, models::RoomOnlinePlayer resident);
  bool HasCalled(const std::string& resident) const;
  // The game is to begin, so whoever is on her way sits down at once.
  void Hurry();
  // Gives him a seat. False when there is none.
  bool Seat(const std::string& player, models::RoomOnlinePlayer profile);
  // His link is lost: his place is kept for a while, and the others wait.
  void Miss(const std::string& player);
  void Return(const std::string& player) { missing_.erase(player); }
  void Remove(const std::string& player);
  // Somebody who is missing for too long.
  std::optional<std::string> FindLate() const;

  // Lets residents and computer players come.
  void Tick();
  // Whether all who are to play are here.
  bool IsComplete() const;
  // If not, what the creator is told who wants to begin.
  Words WhoIsAwaited() const;
  // Who plays with whom: a friend with the one who invited him, here or else to a table before, and of several the
  // first to come, but residents last. `seats` are in the order in which all came.
  models::PlayerPositionType Teams(const models::List<models::RoomOnlinePlayer>& seats) const;

 private:
  // The next free order in this range becomes his.
  bool Seat(models::RoomOnlinePlayer profile, int firstOrder, int endOfOrders);
  void SeatNextCalled();
  std::size_t Persons() const;
  // How many seats belong to persons and residents. Computer players give way to them.
  std::size_t Taken() const;
  std::size_t Expected() const;
  // How many seats everybody else finds taken. They leave one to each invited friend who is yet to answer, until
  // somebody has waited enough; readers of the chat may never come.
  std::size_t TakenOrKept() const;
  // Computer players who came before a friend was called give way to him, or the game would begin without him. Where
  // the creator begins it, they stay until he is here.
  void KeepPlaces();
  void RemoveLastComputerPlayer();
  // Whoever has been here longest leads the table, and clients know him by his place in the list.
  void PutLeaderFirst();
  bool IsAwaiting() const;
  // Whether somebody who was invited then may still be on the way.
  bool MayCome(const std::string& player, Clock::time_point invited) const;
  // Whether computer players come when others don't.
  bool TakesComputerPlayers() const { return meta_.haveFirstPlayAi || meta_.isOpponentBot || meta_.haveAi; }
  bool IsOpen() const { return meta_.roomPassword.empty() && !meta_.startRoomManually; }
  // Whether somebody at an open table has waited so long that it waits for nobody else: whoever only comes and goes, or
  // invites friends who never come, could keep him from playing.
  bool HasWaitedEnough() const;
  // Whether somebody here has come by a call. A table that waits for nobody else needs no time for it.
  bool HasFriends() const;
  void PostponeComputerPlayers();

  const House& house_;
  Pushes& pushes_;
  models::RoomMetaData& meta_;
  models::List<models::RoomOnlinePlayer>& players_;
  models::RoomPlayersData& data_;
  Random& random_;
  models::List<models::RoomOnlinePlayer> computerPlayers_;
  std::map<std::string, Clock::time_point> expected_;
  std::map<std::string, Clock::time_point> invited_;
  Companions::Hosts hosts_;  // of this table
  std::map<std::string, Clock::time_point> missing_;
  std::map<std::string, Clock::time_point> patient_;  // since when they wait, or have last invited somebody
  struct Called {
    models::RoomOnlinePlayer player;
    Clock::time_point comesAt;
    std::vector<std::string> hosts;  // the first to call her is her partner
  };
  std::deque<Called> called_;  // residents on their way, who come in the order in which they were called
  Clock::time_point nextComputerPlayer_;
};

}  // namespace veloria::server
