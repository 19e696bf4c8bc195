#include "games/ludo/rules/ComputerPlayer.h"

#include <algorithm>
#include <bitset>
#include <limits>

#include "games/ludo/rules/Dice.h"

namespace veloria::rules::ludo {
namespace {

// With how many of the six rolls another side could send back a piece that stands on this place.
int CountThreats(const Game& game, int seat, int place) {
  const Board board = game.GetBoard();
  const int ring = board.GetRingSize();
  if (place >= ring || place == board.GetPlayerEnterPosition(game.BoardSeat(seat))) return 0;
  std::bitset<7> rolls;
  for (int other = 0; other < game.settings.seats; ++other) {
    if (game.SideOf(other) == game.SideOf(seat)) continue;
    const int entry = board.GetPlayerEnterPosition(game.BoardSeat(other));
    for (int nut = 0; nut < game.NutCount(); ++nut) {
      const int from = game.table.places[other][nut];
      if (from < 0 && place == entry) rolls.set(6);
      if (from < 0 || from >= ring) continue;
      const int way = (place - from + ring) % ring;
      if (way <= 6 && board.CountSteps(game.BoardSeat(other), from) + way < ring) rolls.set(way);
    }
  }
  return static_cast<int>(rolls.count());
}

// How well a side stands. Each piece on the board counts, more so the further it has come, and less so the more rolls
// endanger it. The pieces of the others count against the side.
double Standing(const Game& game, int side) {
  const Board board = game.GetBoard();
  double standing = 0;
  for (int seat = 0; seat < game.settings.seats; ++seat) {
    for (int nut = 0; nut < game.NutCount(); ++nut) {
      const int place = game.table.places[seat][nut];
      if (place < 0) continue;
      const int steps = board.CountSteps(game.BoardSeat(seat), place);
      const double worth = (20 * board.GetRingSize() + steps * steps) * (1 - CountThreats(game, seat, place) / 6.0);
      standing += game.SideOf(seat) == side ? worth : -worth;
    }
  }
  return standing;
}

}  // namespace

int RollDice(const Game& game, Random& random) {
  return game.CheckPlayerNut(game.table.turn) ? GenerateANormalDice(70, random) : GetRandomDice(0, random);
}

int ChooseNut(const Game& game) {
  const int side = game.SideOf(game.table.turn);
  const auto standAfter = [&](int nut) {
    Game next = game;
    next.Apply(game.table.turn, MoveNut{nut});
    return next.table.phase == Phase::Over ? std::numeric_limits<double>::infinity() : Standing(next, side);
  };
  const std::vector<int> nuts = game.GetAllPossibilities(game.table.dice);
  return *std::ranges::max_element(nuts, {}, standAfter);
}

Move AiMove(const Game& game, int seat, Random& random) {
  if (game.table.phase == Phase::Roll) return Roll{RollDice(game, random)};
  return game.LegalMoves(seat).front();
}

}  // namespace veloria::rules::ludo
