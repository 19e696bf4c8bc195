#pragma once

#include <deque>
#include <set>

#include "base/Random.h"
#include "base/Words.h"
#include "server/games/Call.h"
#include "server/games/FriendCalls.h"
#include "server/games/Pushes.h"

namespace veloria::server {

// The player with this id in a list; null when the list has no such player.
models::RoomOnlinePlayer* Find(models::List<models::RoomOnlinePlayer>& players, const std::string& id);

// Whether a real person plays on this player's seat at the moment.
constexpr bool IsPerson(const models::RoomOnlinePlayer& player) {
  return player.playerType == models::OnlinePlayerType::Player && !IsResident(player);
}

// Reads the name, picture and so on that a newcomer's game sends, and leaves out everything that players may not decide
// about themselves. The results of their last games are not for others either: only `lastGames` gets them.
models::RoomOnlinePlayer ReadProfile(const RoomCall& call, models::GameHistory* lastGames = nullptr);

// Fills the seats of a table before the game begins.
//
// Who is awaited:
// - a friend whom somebody here has invited, while the invitation stands, its sender is here, and the friend hasn't sat
//   down elsewhere since;
// - the people with whom somebody here has just played, while they may be on their way from that game (`Companions`).
//   If they have just sat down elsewhere, or call the others from there, the others may follow them. Players who have
//   followed an invitation bring nobody, unless they have just played with its sender, too.
// - the friends to whom somebody here has sent a link, for some minutes, and for another one after each who has come.
//   Meanwhile strangers find no seat here.
// A seat is kept for everybody who is awaited, the waiting room names them, and meanwhile nobody fills in. Players
// whose connection is lost keep their seats for a while, and are named, too.
//
// Who gets the other seats: people who come, and residents (computer players with accounts of their own) whom somebody
// here has invited. Only when nobody else comes, others fill in: the residents from the last game of those who are
// here, then other residents who are free, and then nameless computer players. They give up their seats again to
// everybody else.
//
// Who ends the waiting: at a table that everybody can join, nobody waits longer than `longestPatience`. Then the free
// seats are filled at once, and neither friends who may still come, nor invitations, refusals or lost connections keep
// the game from beginning. Only those who wait for a friend with a link wait longer, until they no longer want to.
class WaitingRoom {
 public:
  // How long a player waits at a table until the free seats are filled. The game begins a moment later, so that nobody
  // waits longer than 45 seconds.
  static constexpr std::chrono::seconds longestPatience{43};

  WaitingRoom(const Room& room, const RoomServices& services, Pushes& pushes, models::RoomMetaData& meta,
              models::RoomPlayersData& players, Random& random)
      : room_(room),
        services_(services),
        pushes_(pushes),
        meta_(meta),
        players_(players.onlinePlayers),
        data_(players),
        random_(random) {}

  // The game of the table's creator has sent a list of computer players. Moves it out of the room's records, where
  // everybody could see who is a computer player.
  void TakeComputerPlayers();
  // Chooses the nameless computer player who takes the next free seat; none when all of them are at the table already.
  std::optional<models::RoomOnlinePlayer> NextComputerPlayer() const;

  // Makes this a table at which players wait for members of their own clan. After a while a resident of the clan comes.
  void KeepForClan() { isForClan_ = true; }
  bool IsForClan() const { return isForClan_; }

  // Whether a seat is kept for this player.
  bool IsAwaited(const std::string& player) const { return Awaited().contains(player); }
  // Whether a player who looks for any table should be led to this one, since a friend has invited them here, or since
  // they have just played with somebody here.
  bool BelongsHere(const std::string& player) const;
  // How many seats are free to anybody. Seats that are kept for friends are free only to them. Once somebody at the
  // table has waited long enough, nobody can come any more, since the game is about to begin.
  std::size_t Places() const;
  bool HasPlaceFor(const std::string& player) const;
  // Notes that a player has entered the room; their game will now send their name and picture.
  void NoteEntered(const std::string& player);
  // Called when a player has invited a friend to the table (`isOpen`), or the friend has answered. Without a
  // friend's id, everybody who reads the chat is invited.
  void NoteInvitation(const std::string& host, const std::string& friendId, bool isOpen);
  // Notes that a player has sent a friend a link to the table, who may have no account yet. With `isAwaited` false, the
  // player no longer waits for those who haven't come.
  void AwaitGuest(const std::string& host, bool isAwaited);
  // Notes that a player comes by the link of this host; without a name, somebody whose game still loads.
  void FollowLink(const std::string& host, const std::string& player);
  // Whether somebody gathers friends by links, so that no strangers are led here.
  bool IsForGuests() const;
  // Notes that a player looks through their friends to invite some of them, or no longer does. Meanwhile nobody fills
  // in and the game doesn't begin, but only for a while, and once at each table.
  void Choose(const std::string& player, bool isChoosing);
  // Whether somebody at a full table may still invite a friend in place of those who fill in.
  bool MayInvite() const;
  // Invites a resident to the table. They come a few seconds later, if one of the players who have invited them is
  // still here; a resident who has already sat down uncalled stays. Returns false when they can't come, for example
  // since they aren't free or there is no seat.
  bool InviteResident(const std::string& host, models::RoomOnlinePlayer resident, bool isFree);
  // Whether this resident is on their way to the table.
  bool HasCalled(const std::string& resident) const;
  // Gives seats at once to all invited residents who are still on their way to the table, since the game is about to
  // begin.
  void SeatInvitedResidents();
  // Shows the others the new name that a player at the table has.
  void Rename(const std::string& player);
  // Whether somebody has just come by a link without a name of their own, and may be writing one.
  bool IsNaming() const;
  // Gives a player a free seat at the table. False when there is none.
  bool Seat(const std::string& player, models::RoomOnlinePlayer profile);
  // Called when a player's connection is lost: their seat is kept for a while, and the others see for whom they wait.
  void MarkAbsent(const std::string& player);
  void Return(const std::string& player);
  void Remove(const std::string& player);
  // Finds a player whose connection has been lost for too long, if there is one.
  std::optional<std::string> FindLate() const;

  // Called regularly: gives seats to all computer players whose time to come has been reached.
  void Tick();
  // Whether all players for the game are here, so that it can begin.
  bool IsComplete() const;
  // Returns a text that names the players who are still awaited, for a creator who wants to begin the game too early.
  Words WhoIsAwaited() const;
  // Decides who are partners in a game of two against two. `seats` has the players in the order in which they came.
  models::PlayerPositionType Teams(const models::List<models::RoomOnlinePlayer>& seats) const;
  void Keep(Keeper& keeper);

 private:
  // The last invitation that somebody at this table has sent to a player.
  struct Invitation {
    std::string host;
    Clock::time_point until;  // until then a seat is kept for the player
    std::string from;         // the room in which the player had a seat when they were invited; empty for none
    bool isByFriend = false;
    bool isByLink = false;
    bool isRefused = false;
    void Keep(Keeper& keeper);
  };
  // The link that somebody at this table has sent to a friend or to a whole group.
  struct Links {
    Clock::time_point until;   // until then it keeps all free seats
    Clock::time_point latest;  // not even friends who are on their way are awaited longer
    // For each friend who has opened a link, but whose game still loads: until when they are awaited.
    std::deque<Clock::time_point> loading = {};
    void Keep(Keeper& keeper);
  };
  struct Absence {
    Clock::time_point since;
    std::optional<Clock::time_point> returnedAt;
    void Keep(Keeper& keeper);
  };
  struct Called {
    models::RoomOnlinePlayer player;
    Clock::time_point comesAt;
    // The players who have invited this resident; the first one becomes their partner.
    std::vector<std::string> hosts;
    void Keep(Keeper& keeper);
  };

  // Whether this player has sent a link, and waits for who gets it, or is away to send it.
  bool IsGathering(const std::string& host) const;
  // For how many friends seats are kept from residents whom somebody here invites, too.
  std::size_t GuestsBy(const Links& links) const;
  // The id that stands for a friend who may come by this host's link.
  static std::string GuestOf(const std::string& host, std::size_t number);
  // Called when somebody has come by these links, since the rest of their group may follow.
  static void AwaitRest(Links& links);
  // Whether this player is such a host, or has come for one.
  bool WaitsForGuests(const std::string& player) const;
  // If more people are awaited than the table has seats for, residents who are still on their way to it give up their
  // places, the last one first.
  void DeclineResidents();
  bool IsChoosing() const { return !choosing_.empty() && Clock::now() < choiceEnds_; }
  // Whether this player may still follow an invitation.
  bool IsComing(const std::string& player, const Invitation& invitation) const;
  // Whether the people and residents with whom this player has just played come along to this table.
  bool BringsCompany(const std::string& player) const;
  // Whether a resident from the last game of somebody here comes along.
  bool IsCompanyComing() const;
  // Lets the waiting room name those who are awaited, at most as many as there are free seats.
  void NameAwaited();

  std::size_t Seats() const { return static_cast<std::size_t>(meta_.playersCount); }
  std::size_t Persons() const;
  // How many of the players at the table only fill in.
  std::size_t FillInCount() const;
  // For how many players who have entered the room, and have yet to say who they are, a seat is kept.
  std::size_t Entering() const;
  // How many seats belong to players who have come to play, whether they sit already or have only entered the room, and
  // to residents on their way.
  std::size_t Taken() const;
  // Those in the room whose company from their last game comes along.
  std::vector<std::string> WithCompany() const;
  // Calls friends from the last game who may not know that they are awaited.
  void CallCompany();
  // Those whom somebody here has invited, and who may still come.
  std::set<std::string> Invited() const;
  // The friends who may still come. An empty id stands for everybody who reads the chat.
  std::set<std::string> Awaited() const;
  // How many seats are kept for friends who may still come. Once somebody at the table has waited long enough, it is
  // none.
  std::size_t Kept() const;
  // How many seats are free neither to strangers nor to residents.
  std::size_t TakenOrKept() const;
  // Whether somebody at a table that everybody can join has waited so long that the game begins without any further
  // waiting. Otherwise players who come and go, or invite friends who never come, could keep them from playing.
  bool HasWaitedEnough() const;
  // For how long the player has waited who came first, or since they last invited somebody. Those who wait for a friend
  // with a link don't count.
  Seconds LongestWait() const;

  // Gives a player a seat, and a number that tells in which order the players came. False when the table is full.
  bool Seat(models::RoomOnlinePlayer profile, int firstOrder, int endOfOrders);
  // Adds a player to the list of those at the table. The last two parameters are those of NextOrder.
  void Enlist(models::RoomOnlinePlayer profile, int firstOrder, int endOfOrders);
  // The next number in the order in which the players came. People get lower numbers than computer players: `first` is
  // the lowest number for this kind of player, and `end` is above the highest one.
  std::uint8_t NextOrder(int first, int end) const;
  void SeatNextCalled();
  // Lets the game go on without further waiting for players whose connection has been back for a moment.
  void WelcomeBack();
  void SetState(models::RoomOnlinePlayer& player, models::OnlinePlayerState state);
  // When a friend is invited after others have filled in, these give up a seat, since the game would otherwise begin
  // without the friend. At tables where the creator begins the game, they stay until the friend is here.
  void FreeSeatsForInvited();
  // Finds a resident who can take the next free seat, if there is one.
  std::optional<Newcomer> FindResident() const;
  // Gives a free seat to a resident who is free, or else to a nameless computer player. Returns false when there is
  // none.
  bool FillIn();
  void RemoveLastToFillIn();
  // Puts the player who has been at the table longest first in the list: that player leads the table, and clients
  // recognise the leader by this position.
  void PutLeaderFirst();
  // Whether computer players take seats at this table when no people come.
  bool TakesComputerPlayers() const { return meta_.haveFirstPlayAi || meta_.isOpponentBot || meta_.haveAi; }
  bool IsOpen() const { return meta_.roomPassword.empty() && !meta_.startRoomManually; }
  // Whether the host was the last one to invite the guest to this table.
  bool HasInvited(const std::string& host, const std::string& guest) const;
  // Whether one of the players at this table was invited, to this game or an earlier one, by another player who is
  // here.
  bool HasFriends() const;
  // Chooses the resident who comes to a clan's table while its second player is missing.
  void ChooseClanMate();
  // Gives people some time to come before the next computer player fills in.
  void Postpone();
  void PostponeBy(Seconds pause);

  const Room& room_;
  const RoomServices& services_;
  Pushes& pushes_;
  models::RoomMetaData& meta_;
  models::List<models::RoomOnlinePlayer>& players_;
  models::RoomPlayersData& data_;
  Random& random_;
  models::List<models::RoomOnlinePlayer> computerPlayers_;
  // When each person in the room began to wait, or last invited somebody.
  std::map<std::string, Clock::time_point> here_;
  std::map<std::string, Invitation> invitations_;
  std::map<std::string, Links> links_;
  FriendCalls friendCalls_{room_, services_, meta_};
  // Players at the table whose connection is lost, or was until a moment ago.
  std::map<std::string, Absence> missing_;
  // Invited residents who are still on their way, in the order in which they were invited.
  std::deque<Called> called_;
  Clock::time_point nextToFillIn_;
  // Who looks through their friends now, and until when the table waits for that; empty before somebody first does.
  std::set<std::string> choosing_;
  std::optional<Clock::time_point> choiceEnds_;
  bool isForClan_ = false;
  // The resident who comes to a clan's table if no member of the clan does. They are chosen at once, so that the
  // waiting room can name them.
  std::optional<Newcomer> clanMate_;
};

}  // namespace veloria::server
