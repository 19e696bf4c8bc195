#pragma once

#include <functional>
#include <string>

#include "player/clans/Clans.h"
#include "player/economy/Trades.h"

namespace veloria {

// Requests about valuable things of a clan: founding it, giving it tickets, using a stone (a bonus that the clan has
// paid for), and sharing its prize. The player's tickets are reserved until the server agrees, and are taken then. Each
// request is repeated until it has an answer, even after a restart of the game.
class ClanPurse {
 public:
  using Told = Trades::Told;

  static void Found(const std::string& name, int flag, int price, Told told);
  // Raised when the server has answered the player's request to found a clan, however late. The argument is the answer,
  // and is empty if the server has refused.
  static inline Event<const std::string&> founded;
  // Gives tickets to the clan, which collects them for a goal such as its next level. The player pays `tickets`, and
  // `credited` is the amount that is added to the goal; a bonus can make it higher.
  static void Donate(DonateGoal goal, int tickets, int credited, Told told);
  // Raised when the server has refused the player's gift to the clan, however late. The player keeps the tickets.
  static inline Event<> notGiven;
  static void UseStone(DonateGoal kind, Told told);
  // Shares the prize that the clan has won in a season among its members. `shares` is the JSON that the server expects.
  static void Share(const Json& shares, Told told);
  // Raised when the server has refused to share the clan's prize, however late. The prize is still there.
  static inline Event<> notShared;

  // How much a gift of so many tickets counts towards a goal of the clan: twice as much while the clan's bonus for
  // gifts is active, unless this would be more than the goal needs.
  static int Credited(int tickets, int donated, int target, bool isDoubled);
};

}  // namespace veloria
