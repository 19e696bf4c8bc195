#pragma once

#include <deque>

#include "base/Random.h"
#include "base/Words.h"
#include "server/games/Call.h"
#include "server/games/Pushes.h"

namespace veloria::server {

// The player with this id in a list; null when the list has no such player.
models::RoomOnlinePlayer* Find(models::List<models::RoomOnlinePlayer>& players, const std::string& id);

// Reads the name, picture and so on that a newcomer's game sends, and leaves out everything that players may not decide
// about themselves.
models::RoomOnlinePlayer ReadProfile(const RoomCall& call);

// Fills the seats of a table before the game begins. Computer players take seats when no people come, and give them up
// again when somebody does.
class WaitingRoom {
 public:
  // How long a player waits at a table at most; then the game begins with computer players, even if invited friends
  // haven't come yet.
  static constexpr std::chrono::seconds longestPatience{45};

  WaitingRoom(const House& house, Pushes& pushes, models::RoomMetaData& meta, models::RoomPlayersData& players,
              Random& random)
      : house_(house), pushes_(pushes), meta_(meta), players_(players.onlinePlayers), data_(players), random_(random) {}

  // The game of the table's creator has sent a list of computer players. Moves it out of the room's records, where
  // everybody could see who is a computer player.
  void TakeComputerPlayers();
  // Chooses the computer player who takes the next free seat; none when all computer players are at the table already.
  std::optional<models::RoomOnlinePlayer> NextComputerPlayer() const;

  // Whether somebody at this table has invited the player and still waits for them.
  bool IsAwaited(const std::string& player) const;
  // Whether there is a seat for a newcomer. Seats that are kept for invited friends are free only to them, and once
  // somebody at the table has waited long enough, only invited players can still come.
  bool HasPlace() const { return HasPlaceFor({}); }
  bool HasPlaceFor(const std::string& player) const;
  // Notes that a player has entered the room; their game will now send their name and picture.
  void Expect(const std::string& player);
  // Called when a player has invited a friend to the table (`isAwaited`), or the friend has answered. A seat is kept
  // for the friend until then, though not for long. Without a friend's id, everybody who reads the chat is invited.
  void Await(const std::string& host, const std::string& friendId, bool isAwaited);
  // Invites a computer-run player to the table. They come a few seconds later, if one of the players who have invited
  // them is still here. Returns false when they can't come, for example since no seat is free.
  bool CallOver(const std::string& host, models::RoomOnlinePlayer resident);
  bool HasCalled(const std::string& resident) const;
  // Gives seats at once to all invited computer-run players who are still on their way to the table, since the game is
  // about to begin.
  void Hurry();
  // Gives a player a free seat at the table. False when there is none.
  bool Seat(const std::string& player, models::RoomOnlinePlayer profile);
  // Called when a player's connection is lost: their seat is kept for a while, and the others wait.
  void Miss(const std::string& player);
  void Return(const std::string& player) { missing_.erase(player); }
  void Remove(const std::string& player);
  // Finds a player whose connection has been lost for too long, if there is one.
  std::optional<std::string> FindLate() const;

  // Called regularly: gives seats to all computer players whose time to come has been reached.
  void Tick();
  // Whether all players for the game are here, so that it can begin.
  bool IsComplete() const;
  // Returns a text that names the players who are still awaited, for a creator who wants to begin the game too early.
  Words WhoIsAwaited() const;
  // Decides who are partners in the game: friends play with the player who has invited them, to this table or an
  // earlier one. If there are several friends, the one who came first counts, but computer-run friends count last.
  // `seats` has the players in the order in which they came.
  models::PlayerPositionType Teams(const models::List<models::RoomOnlinePlayer>& seats) const;

 private:
  // Gives a player a seat, and a number that tells in which order the players came. People get lower numbers than
  // computer players: `firstOrder` is the lowest number for this kind of player, and `endOfOrders` is above the highest
  // one. False when the table is full.
  bool Seat(models::RoomOnlinePlayer profile, int firstOrder, int endOfOrders);
  void SeatNextCalled();
  std::size_t Persons() const;
  // How many seats are taken by people, and by computer-run players with accounts of their own. Other computer players
  // aren't counted, since they give up their seats when one of these comes.
  std::size_t Taken() const;
  std::size_t Expected() const;
  // How many seats players without an invitation can't get: those that are taken, and one for each invited friend who
  // hasn't answered yet. Once somebody at the table has waited long enough, no seats are kept for friends any more.
  std::size_t TakenOrKept() const;
  // When a friend is invited after computer players have taken the last seats, these give up a seat, since the game
  // would otherwise begin without the friend. At tables where the creator begins the game, the computer players stay
  // until the friend is here.
  void KeepPlaces();
  void RemoveLastComputerPlayer();
  // Puts the player who has been at the table longest first in the list: that player leads the table, and clients
  // recognise the leader by this position.
  void PutLeaderFirst();
  bool IsAwaiting() const;
  // Whether an invited player may still be on their way to the table; `invited` is the time of the invitation.
  bool MayCome(const std::string& player, Clock::time_point invited) const;
  // Whether computer players take seats at this table when no people come.
  bool TakesComputerPlayers() const { return meta_.haveFirstPlayAi || meta_.isOpponentBot || meta_.haveAi; }
  bool IsOpen() const { return meta_.roomPassword.empty() && !meta_.startRoomManually; }
  // Whether somebody at a table that everybody can join has waited so long that the game begins without any further
  // waiting. Otherwise players who come and go, or invite friends who never come, could keep them from playing.
  bool HasWaitedEnough() const;
  // Whether one of the players at this table was invited by another player who is still here.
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
  Companions::Hosts hosts_;  // for each invited player, who has invited them to this table
  std::map<std::string, Clock::time_point> missing_;
  // When each person at the table began to wait, or last invited somebody.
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
