/*
 * Times whole games of Ludo in which the computer player moves for every seat.
 */
#include <benchmark/benchmark.h>

#include "rules/ludo/ComputerPlayer.h"

namespace veloria::rules::ludo {
namespace {

void PlayGame(benchmark::State& state) {
  // Seeded once, so the games of one run continue a single random sequence.
  Random random(1);
  for (auto _ : state) {
    Game game;
    while (game.table.phase != Phase::Over) game.Apply(game.table.turn, AiMove(game, game.table.turn, random));
    benchmark::DoNotOptimize(game);
  }
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(PlayGame)->Name("Rules/ludo_game");

}  // namespace
}  // namespace veloria::rules::ludo
