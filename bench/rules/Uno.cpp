/*
 * Times whole games of Uno played by the computer player for every seat.
 */
#include <benchmark/benchmark.h>

#include "rules/uno/ComputerPlayer.h"

namespace veloria::rules::uno {
namespace {

void PlayGame(benchmark::State& state) {
  Random random(1);
  for (auto _ : state) {
    Game game;
    // Deals once per game, outside the loop, which from then on only makes moves.
    game.Deal(game.NewDeck(random), 0, Direction::Clockwise);
    while (game.table.phase != Phase::Over) game.Apply(game.table.turn, AiMove(game, game.table.turn, random), random);
    benchmark::DoNotOptimize(game);
  }
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(PlayGame)->Name("Rules/uno_game");

}  // namespace
}  // namespace veloria::rules::uno
