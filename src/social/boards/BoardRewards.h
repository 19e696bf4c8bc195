#pragma once

namespace veloria {

// Collects what the player has won on earlier boards. The back end forgets it at the last of three questions.
class BoardRewards {
 public:
  // What a board tells of.
  static void Collect(int coins, int tickets);
};

}  // namespace veloria
