#pragma once

#include <functional>
#include <string>

#include "clans/Clans.h"
#include "economy/Trades.h"

namespace veloria {

// What the player gives to their clan, and what the clan buys. The services decide; the player's tickets are held back
// until they have agreed, and taken then. Each request is repeated until it has an answer, also in the next run of the
// game.
class ClanPurse {
 public:
  using Told = Trades::Told;

  static void Found(const std::string& name, int flag, int price, Told told);
  // Told when the services have founded the player's clan, however late their answer comes.
  static inline Event<const std::string&> founded;
  // Gives tickets to the clan. The player pays `tickets`, and `credited` is the amount that counts for the goal.
  static void Donate(DonateGoal goal, int tickets, int credited, Told told);
  // Told when the services have refused the player's gift to the clan, however late. The player keeps the tickets.
  static inline Event<> notGiven;
  static void UseStone(DonateGoal kind, Told told);
  // Shares the season's prize among the members. `shares` has the form that the services read.
  static void Share(const Json& shares, Told told);
  // Told when the services have refused to share the season's prize, however late. The prize is still there.
  static inline Event<> notShared;

  // How much a gift of so many tickets counts towards a goal of the clan: twice as much while the clan's bonus for
  // gifts is active, unless this would be more than the goal needs.
  static int Credited(int tickets, int donated, int target, bool isDoubled);
};

}  // namespace veloria
