#pragma once

namespace veloria {

// Collects the rewards that the player has won in earlier rankings. That takes three requests; after the last one the
// server deletes the rewards.
class BoardRewards {
 public:
  // Pays these coins and tickets, which the player has won in earlier rankings.
  static void Collect(int coins, int tickets);
};

}  // namespace veloria
