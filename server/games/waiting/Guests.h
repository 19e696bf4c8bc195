#pragma once

#include "server/games/waiting/PeopleHere.h"
#include "server/games/waiting/WaitingTable.h"

namespace veloria::server {

// Who is awaited at a table, by whom, and until when:
// - a friend whom somebody here has invited, while the invitation stands, its sender is here, and the friend hasn't sat
//   down elsewhere since;
// - the people with whom somebody here has just played, while they may be on their way from that game (`Companions`).
//   If they have just sat down elsewhere, or call the others from there, the others may follow them. Players who have
//   followed an invitation bring nobody, unless they have just played with its sender, too.
// - the friends to whom somebody here has sent a link, for some minutes, and for another one after each who has come.
//   Meanwhile strangers find no seat here.
class Guests {
 public:
  Guests(const WaitingTable& table, PeopleHere& here) : table_(table), here_(here) {}

  // The friends who may still come. An empty id stands for everybody who reads the chat.
  std::set<std::string> Awaited() const;
  // Those of them whom somebody here has invited, also by a link.
  std::set<std::string> Invited() const;
  // Those whom the waiting room names when so many seats are free.
  std::set<std::string> Named(std::size_t free) const;
  // Those who may be on their way from the last game of somebody here.
  std::set<std::string> FromLastGame() const;
  // Whether a player who looks for any table is led to this one: a friend here has invited them or played with them.
  bool BelongsHere(const std::string& player) const;

  void Invite(const std::string& host, const std::string& friendId);
  // Notes that a player comes by this host's link. If they aren't awaited, they find a seat only if one is free.
  void FollowLink(const std::string& host, const std::string& player, bool isAwaited);
  // Notes that a resident plays here for the sake of this host.
  void Bring(const std::string& host, const std::string& resident) { invitations_[resident] = {.host = host}; }
  // Notes that somebody doesn't follow a host's invitation. False when that was known already.
  bool Refuse(const std::string& host, const std::string& player);
  // Notes that a player has entered the room. Returns whether a friend has invited them.
  bool Enter(const std::string& player);
  // Notes that a player has sat down, and so has accepted their invitation.
  void Accept(const std::string& player);

  // Whether somebody here has invited this player, or is their friend.
  bool IsGuest(const std::string& player) const;
  bool IsInvited(const std::string& player) const { return invitations_.contains(player); }
  // Whether the host was the last one to invite the guest to this table.
  bool HasInvited(const std::string& host, const std::string& guest) const;
  // Whether somebody at this table was invited, to this game or an earlier one, by another player who is here.
  bool AreFriendsHere() const;
  // Whether the people and residents with whom this player has just played come along to this table.
  bool BringsCompany(const std::string& player) const;
  // Whether this player has sent a link and waits for who gets it, or has come for somebody who does.
  bool WaitsForLink(const std::string& player) const;
  // Whether somebody has just come by a link without a name of their own, and may be writing one.
  bool IsAnybodyNaming() const;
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

  // Whether this player may still follow an invitation.
  bool IsComing(const std::string& player, const Invitation& invitation) const;

  const WaitingTable& table_;
  PeopleHere& here_;
  std::map<std::string, Invitation> invitations_;
};

}  // namespace veloria::server
