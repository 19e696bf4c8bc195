#pragma once

#include <functional>
#include <string>

#include "clans/Clans.h"
#include "economy/Trades.h"

namespace veloria {

// What the player gives to his clan, and what it buys. The services decide; the tickets leave when they have agreed,
// and are held until then. Each of these is asked again until it has an answer, also by the next run of the game.
class ClanPurse {
 public:
  using Told = Trades::Told;

  static void Found(const std::string& name, int flag, int price, Told told);
  // What the services have said of a clan that was to be founded, however late; nothing when they refused.
  static inline Event<const std::string&> founded;
  // `credited` counts for the goal; the player pays `tickets`.
  static void Donate(DonateGoal goal, int tickets, int credited, Told told);
  // The services have refused a gift, however late, and the player keeps its tickets.
  static inline Event<> notGiven;
  static void UseStone(DonateGoal kind, Told told);
  // Each member's part of the season's prize, as the services read it.
  static void Share(const Json& shares, Told told);
  // The services have refused it, however late, and the prize is still there.
  static inline Event<> notShared;

  // What a gift of so many tickets counts for a goal: twice as much with the stone for it, unless that is too much.
  static int Credited(int tickets, int donated, int target, bool isDoubled);
};

}  // namespace veloria
