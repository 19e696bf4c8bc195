#pragma once

#include "server/games/waiting/Residents.h"

namespace veloria::server {

// The seats of a waiting table: which are taken, kept for somebody who is awaited, or free, and who sits there.
class Seats {
 public:
  // How long a player waits at a table until the free seats are filled. The game begins a moment later, so that nobody
  // waits longer than 45 seconds.
  static constexpr std::chrono::seconds longestPatience{43};
  // How long strangers who come or go at an open table can put off the others who fill in.
  static constexpr std::chrono::seconds strangersAreAwaited{10};

  // The numbers that players of one kind get in the order in which they come. People come before all others.
  struct Order {
    int first, end;
  };
  static constexpr Order people{1, models::firstResidentOrder};
  static constexpr Order invitedResidents{models::firstResidentOrder, models::firstUncalledOrder};
  static constexpr Order uncalledResidents{models::firstUncalledOrder, models::firstComputerOrder};

  Seats(const WaitingTable& table, const PeopleHere& here, const Guests& guests, const Residents& residents)
      : table_(table), here_(here), guests_(guests), residents_(residents) {}

  // How many seats are free to anybody; none once somebody has waited long enough, since the game is about to begin.
  std::size_t Free() const;
  // Whether this player finds a free seat, or one that is kept for them.
  bool HaveOneFor(const std::string& player) const;
  // How many seats are kept for friends who may still come; none once somebody has waited long enough.
  std::size_t KeptForFriends() const;
  // How many seats belong to players who sit already or have entered the room, and to invited residents.
  std::size_t Taken() const;
  // How many seats are free neither to strangers nor to residents.
  std::size_t TakenOrKept() const;
  // Whether somebody at a table that everybody can join has waited so long that the game begins without any further
  // waiting. Otherwise players who come and go, or invite friends who never come, could keep them from playing.
  bool HasAnybodyWaitedEnough() const;
  // How long ago the first player came, or last invited somebody. Those who wait for a friend with a link don't count.
  Seconds LongestWait() const;

  // Gives a newcomer a seat. At a full table somebody who only fills in leaves for them. False when there is none.
  bool Take(models::RoomOnlinePlayer newcomer, Order order);
  // Adds a player to the list of those at the table.
  void Enlist(models::RoomOnlinePlayer player, Order order);
  // The next number in this order.
  std::uint8_t Next(Order order) const;
  // Lets others who fill in leave the seats of invited friends. Where a link gathers friends, so do called residents.
  void FreeForFriends();
  // Returns false if the player had no seat.
  bool Leave(const std::string& player);

 private:
  // For how many players who have entered the room, and have yet to say who they are, a seat is kept.
  std::size_t KeptForEntering() const;
  void RemoveLast(bool (*leaves)(const models::RoomOnlinePlayer& player));
  // Puts the player who came first at the head of the list, where clients look for whoever leads the table.
  void PutLeaderFirst();

  const WaitingTable& table_;
  const PeopleHere& here_;
  const Guests& guests_;
  const Residents& residents_;
};

}  // namespace veloria::server
