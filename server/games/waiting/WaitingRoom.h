#pragma once

#include "base/Words.h"
#include "server/games/FriendCalls.h"
#include "server/games/waiting/ComputerPlayers.h"
#include "server/games/waiting/Seats.h"

namespace veloria::server {

// Fills the seats of a table before the game begins: says what happens there at each event.
//
// A seat is kept for everybody who is awaited (`Guests`), the waiting room names them, and meanwhile nobody fills in.
// Players whose connection is lost keep their seats for a while, and are named, too (`PeopleHere`).
//
// Who gets the other seats: people who come, and residents whom somebody here has invited. Only when nobody else comes,
// others fill in: the residents from the last game of those who are here, then other residents who are free, and then
// nameless computer players. They give up their seats again to everybody else.
//
// Who ends the waiting: at a table that everybody can join, nobody waits longer than `Seats::longestPatience`. Then the
// free seats are filled at once, and neither friends who may still come, nor invitations, refusals or lost connections
// keep the game from beginning. Only those who wait for a friend with a link wait longer, until they no longer want to.
class WaitingRoom {
 public:
  explicit WaitingRoom(const WaitingTable& table) : table_(table) {}

  void KeepForClan() { table_.isForClan = true; }
  bool IsForClan() const { return table_.isForClan; }
  ComputerPlayers& Computers() { return computerPlayers_; }
  const Seats& GetSeats() const { return seats_; }
  // Whether a player who looks for any table should be led to this one.
  bool BelongsHere(const std::string& player) const { return guests_.BelongsHere(player); }
  // Whether somebody gathers friends by links, so that no strangers sit down here. Whoever has been told the table's
  // password is none, nor is anybody else once the table was announced in the chat.
  bool IsForGuests() const {
    return !here_.OpenLinks().empty() && table_.meta.roomPassword.empty() && !guests_.IsInvited({});
  }
  // Whether somebody here has invited this player, or is their friend.
  bool IsGuest(const std::string& player) const { return guests_.IsGuest(player); }
  // Whether this resident is on their way to the table.
  bool IsExpecting(const std::string& resident) const { return residents_.AreExpecting(resident); }
  // Decides who are partners in a game of two against two. `seats` has the players in the order in which they came.
  models::PlayerPositionType Teams(const models::List<models::RoomOnlinePlayer>& seats) const;

  // --- Events ---
  // A player has entered the room; their game will now send their name and picture.
  void OnEntered(const std::string& player);
  // A player has said who they are. Returns false when they find no free seat.
  bool OnIntroduced(const std::string& player, models::RoomOnlinePlayer profile);
  void OnRenamed(const std::string& player);
  // A player looks through their friends, or no longer does. Meanwhile nobody fills in and the game doesn't begin.
  void OnChoosing(const std::string& player, bool isChoosing) { here_.Choose(player, isChoosing); }
  // A player has invited a friend (`isOpen`; without an id everybody who reads the chat), or the friend has answered.
  void OnInvited(const std::string& host, const std::string& friendId, bool isOpen);
  // A player invites a resident. Returns false when they can't come, since they aren't free or there is no seat.
  bool OnResidentInvited(const std::string& host, models::RoomOnlinePlayer resident, bool isFree);
  // A player has sent friends a link to the table, or no longer waits for those who haven't come by it.
  void OnLinkSent(const std::string& host, bool isAwaited);
  // A player comes by the link of this host; without a name, somebody whose game still loads. Unless they are new, the
  // host's tables have waited for them before, and in vain.
  void OnLinkFollowed(const std::string& host, const std::string& player, bool isNew);
  // A player's connection is lost: their seat is kept for a while, and the others see for whom they wait.
  void OnLost(const std::string& player);
  void OnReturned(const std::string& player);
  void OnLeft(const std::string& player);
  void OnTick();

  // Finds a player whose connection has been lost for too long, if there is one.
  std::optional<std::string> FindLate() const;
  // Whether the game begins now by itself.
  bool IsReady() const;
  // Gives seats at once to all invited residents who are still on their way, since the game is about to begin.
  void SeatInvitedResidents();
  // Whether all players for the game are here, so that it can begin.
  bool IsComplete() const;
  // Returns a text that names the players who are still awaited, for a creator who wants to begin the game too early.
  Words WhoIsAwaited() const;
  void Keep(Keeper& keeper);

 private:
  void SeatResident(Residents::Invited resident);
  // Lets residents who are still on their way turn back if more people are awaited than the table has seats for.
  void DeclineResidents();
  void SetState(const std::string& player, models::OnlinePlayerState state);
  // Lets the game go on without further waiting for players whose connection has been back for a moment.
  void WelcomeBack();
  // Calls friends from the last game who may not know that they are awaited.
  void CallFriends();
  // Lets the waiting room name those who are awaited, at most as many as there are free seats.
  void NameAwaited();
  // Whether somebody fills the next free seat now. `hurries` tells whether anybody has waited long enough.
  bool IsTimeToFillIn(bool hurries) const;
  // Gives a free seat to a resident who is free, or else to a nameless computer player.
  void FillIn();
  // Gives people some time to come before the next computer player fills in.
  void Postpone();
  void PostponeBy(Seconds pause);

  WaitingTable table_;
  PeopleHere here_;
  Guests guests_{table_, here_};
  Residents residents_{table_, here_, guests_};
  Seats seats_{table_, here_, guests_, residents_};
  ComputerPlayers computerPlayers_{table_};
  FriendCalls friendCalls_{table_.room, table_.services, table_.meta};
  Clock::time_point nextToFillIn_;
};

}  // namespace veloria::server
