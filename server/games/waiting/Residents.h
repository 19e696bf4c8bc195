#pragma once

#include "server/games/waiting/Guests.h"

namespace veloria::server {

// The residents (computer players with accounts of their own) who come to a table that waits for players: those whom
// somebody there has invited, and those who fill in.
class Residents {
 public:
  // An invited resident who is still on their way.
  struct Invited {
    models::RoomOnlinePlayer player;
    Clock::time_point comesAt;
    // The players who have invited this resident; the first one becomes their partner.
    std::vector<std::string> hosts;
    void Keep(Keeper& keeper);
  };

  Residents(const WaitingTable& table, const PeopleHere& here, const Guests& guests)
      : table_(table), here_(here), guests_(guests) {}

  // Lets a resident come a few seconds later, if one of the players who have invited them is still here.
  void Invite(const std::string& host, models::RoomOnlinePlayer resident);
  // Notes that one more player invites a resident. False if the resident isn't on their way.
  bool InviteAgain(const std::string& host, const std::string& resident);
  // How many invited residents are still on their way.
  std::size_t Coming() const { return invited_.size(); }
  bool AreExpecting(const std::string& resident) const;
  // Takes the next invited resident who has arrived; with `isUrgent`, the next one at all.
  std::optional<Invited> TakeNext(bool isUrgent);
  // Lets the last one who was invited turn back.
  void DeclineLast();
  // Lets those turn back whom only this player has invited, who can then invite them again to the next table.
  void Forget(const std::string& host);

  // Chooses the resident who comes to a clan's table while its second player is missing.
  void ChooseClanMate();
  // The resident who comes to a clan's table next; empty when nobody was chosen.
  std::string ClanMate() const;
  // Finds a resident who fills the next free seat, if there is one.
  std::optional<Newcomer> TakeToFillIn();
  // Whether a resident from the last game of somebody here comes along.
  bool ComeAlong() const;
  void Keep(Keeper& keeper);

 private:
  std::optional<Newcomer> FindFree() const;

  const WaitingTable& table_;
  const PeopleHere& here_;
  const Guests& guests_;
  std::deque<Invited> invited_;  // in the order in which they were invited
  // Comes to a clan's table if no member of the clan does. Chosen at once, so that the waiting room can name them.
  std::optional<Newcomer> clanMate_;
};

}  // namespace veloria::server
