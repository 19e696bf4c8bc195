/*
 * Picks rolls and moves for Ludo. AiMove rolls or takes the first legal move, while ChooseNut
 * first tries each piece for a kick.
 */
#include "rules/ludo/ComputerPlayer.h"

#include <algorithm>

#include "rules/ludo/Dice.h"

namespace veloria::rules::ludo {

int RollDice(const Game& game, Random& random) {
  return game.CheckPlayerNut(game.table.turn) ? GenerateANormalDice(70, random) : GetRandomDice(0, random);
}

int ChooseNut(const Game& game) {
  // Some piece must be able to move, since the fallback below takes the front of this list.
  const std::vector<int> nuts = game.GetAllPossibilities(game.table.dice);
  const auto kicks = [&](int nut) {
    // Apply changes the game it is called on, so each trial needs its own copy.
    Game next = game;
    const Events events = next.Apply(game.table.turn, MoveNut{nut});
    return std::ranges::any_of(events, [](const Event& event) { return std::holds_alternative<NutKicked>(event); });
  };
  const auto kicker = std::ranges::find_if(nuts, kicks);
  return kicker == nuts.end() ? nuts.front() : *kicker;
}

Move AiMove(const Game& game, int seat, Random& random) {
  if (game.table.phase == Phase::Roll) return Roll{RollDice(game, random)};
  return game.LegalMoves(seat).front();
}

}  // namespace veloria::rules::ludo
