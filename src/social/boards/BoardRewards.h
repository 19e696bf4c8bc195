#pragma once

namespace veloria {

// Collects what the player has won on earlier boards. The back end forgets it at the last of three questions, so the
// sum is noted before that one: who leaves the game in between is paid at the next start.
class BoardRewards {
 public:
  // What a board tells of; without anything new, what is still noted.
  static void Collect(int coins);
};

}  // namespace veloria
