#pragma once

#include <deque>

#include "base/Random.h"
#include "base/Words.h"
#include "server/games/Call.h"
#include "server/games/Pushes.h"

namespace veloria::server {

// The player with this id in a list; null when the list has no such player.
models::RoomOnlinePlayer* Find(models::List<models::RoomOnlinePlayer>& players, const std::string& id);

// Reads how a newcomer describes themselves, and leaves out what they may not decide about.
models::RoomOnlinePlayer ReadProfile(const RoomCall& call);

// Fills the seats of a table: with the people who come, and when none come with computer players, who give way again
// when somebody does.
class WaitingRoom {
 public:
  // The time after which a game begins with computer players, even if friends are still awaited.
  static constexpr std::chrono::seconds longestPatience{45};

  WaitingRoom(const House& house, Pushes& pushes, models::RoomMetaData& meta, models::RoomPlayersData& players,
              Random& random)
      : house_(house), pushes_(pushes), meta_(meta), players_(players.onlinePlayers), data_(players), random_(random) {}

  // Removes the list of computer players, which the creator has sent, from the room's records, where everybody could
  // see who they are, and keeps it here.
  void TakeComputerPlayers();
  // Finds a computer player for the next free seat, who isn't at the table yet; none when all are.
  std::optional<models::RoomOnlinePlayer> NextComputerPlayer() const;

  // Whether somebody at this table has invited the player and still waits for them.
  bool IsAwaited(const std::string& player) const;
  // Whether there is a place for a newcomer. A friend who was invited to this table may still find one when it waits
  // for nobody else any more.
  bool HasPlace() const { return HasPlaceFor({}); }
  bool HasPlaceFor(const std::string& player) const;
  // Notes that a player has entered the room; their next message tells who they are.
  void Expect(const std::string& player);
  // Notes that a friend was invited to the table, or has answered. Until they answer, a seat is kept for them, though
  // not for long. Without a name the invitation is for everybody who reads the chat.
  void Await(const std::string& host, const std::string& friendId, bool isAwaited);
  // Invites a computer-run player to the table, who comes a little later if one of the players who have invited them is
  // still here. False when there is no free place.
  bool CallOver(const std::string& host, models::RoomOnlinePlayer resident);
  bool HasCalled(const std::string& resident) const;
  // Seats at once everybody who is still on their way to the table, since the game is about to begin.
  void Hurry();
  // Gives a player a free seat at the table. False when there is none.
  bool Seat(const std::string& player, models::RoomOnlinePlayer profile);
  // Notes that a player's connection is lost: their place is kept for a while, and the others wait.
  void Miss(const std::string& player);
  void Return(const std::string& player) { missing_.erase(player); }
  void Remove(const std::string& player);
  // Finds a player whose connection has been lost for too long, if there is one.
  std::optional<std::string> FindLate() const;

  // Gives seats to all computer players whose time to come has been reached. Called regularly.
  void Tick();
  // Whether all players for the game are here, so that it can begin.
  bool IsComplete() const;
  // Says who is still awaited, for a creator who wants to begin the game too early.
  Words WhoIsAwaited() const;
  // Which players are partners: a friend plays with the player who has invited them, here or to an earlier table; if
  // there are several friends, the first one who came, but computer-run friends last. `seats` are in the order in which
  // the players came.
  models::PlayerPositionType Teams(const models::List<models::RoomOnlinePlayer>& seats) const;

 private:
  // Seats a player behind all others whose position in the order of arrival is below `endOfOrders`; their own position
  // is at least `firstOrder`. False when the table is full.
  bool Seat(models::RoomOnlinePlayer profile, int firstOrder, int endOfOrders);
  void SeatNextCalled();
  std::size_t Persons() const;
  // How many seats are taken by people, and by computer-run players who have accounts. Nameless computer players aren't
  // counted, since they give way to all of these.
  std::size_t Taken() const;
  std::size_t Expected() const;
  // How many seats aren't free for players without an invitation. One seat is kept for each invited friend who hasn't
  // answered yet, until somebody at the table has waited long enough; readers of the chat may never come.
  std::size_t TakenOrKept() const;
  // Lets computer players who came before a friend was invited give up their seats to that friend, since the game would
  // otherwise begin without them. If the creator begins the game, the computer players stay until the friend is here.
  void KeepPlaces();
  void RemoveLastComputerPlayer();
  // Puts the player who has been at the table longest first in the list: that player leads the table, and clients
  // recognise the leader by this position.
  void PutLeaderFirst();
  bool IsAwaiting() const;
  // Whether a player who was invited at this time may still be on their way.
  bool MayCome(const std::string& player, Clock::time_point invited) const;
  // Whether computer players take seats at this table when no people come.
  bool TakesComputerPlayers() const { return meta_.haveFirstPlayAi || meta_.isOpponentBot || meta_.haveAi; }
  bool IsOpen() const { return meta_.roomPassword.empty() && !meta_.startRoomManually; }
  // Whether somebody at an open table has waited so long that the table waits for nobody else. Otherwise players who
  // come and go, or call friends who never come, could keep them from playing.
  bool HasWaitedEnough() const;
  // Whether somebody at this table was invited here by another player who is still here.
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
  Companions::Hosts hosts_;  // the players who have invited others to this table
  std::map<std::string, Clock::time_point> missing_;
  // Since when each person waits at the table, or when they last invited somebody.
  std::map<std::string, Clock::time_point> patient_;
  struct Called {
    models::RoomOnlinePlayer player;
    Clock::time_point comesAt;
    // The players who have invited this computer-run player; the first one becomes their partner.
    std::vector<std::string> hosts;
  };
  // Invited computer-run players who are still on their way, in the order in which they were invited.
  std::deque<Called> called_;
  Clock::time_point nextComputerPlayer_;
};

}  // namespace veloria::server
