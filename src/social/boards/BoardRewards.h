#pragma once

namespace veloria {

// Collects what the player has won on earlier boards. That takes three requests; with the last one the back end forgets
// the rewards.
class BoardRewards {
 public:
  // Collects the rewards that a board tells of.
  static void Collect(int coins, int tickets);
};

}  // namespace veloria
