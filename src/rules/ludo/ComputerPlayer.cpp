#include "rules/ludo/ComputerPlayer.h"

#include "rules/ludo/Dice.h"

namespace veloria::rules::ludo {

int RollDice(const Game& game, Random& random) {
  return game.CheckPlayerNut(game.table.turn) ? GenerateANormalDice(70, random) : GetRandomDice(0, random);
}

Move AiMove(const Game& game, int seat, Random& random) {
  if (game.table.phase == Phase::Roll) return Roll{RollDice(game, random)};
  return game.LegalMoves(seat).front();
}

}  // namespace veloria::rules::ludo
