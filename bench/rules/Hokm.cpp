/*
 * Times whole games of Hokm, shuffling included, with the computer player choosing the moves for
 * every seat.
 */
#include <benchmark/benchmark.h>

#include "rules/hokm/ComputerPlayer.h"

namespace veloria::rules::hokm {
namespace {

void PlayGame(benchmark::State& state) {
  Random random(1);
  for (auto _ : state) {
    Game game;
    while (game.table.phase != Phase::Over) {
      // Dealing comes first, since the same pass goes on to make a move.
      if (game.table.phase == Phase::Deal) game.Deal(ShuffledDeck(random));
      game.Apply(game.table.turn, AiMove(game, game.table.turn, random));
    }
    benchmark::DoNotOptimize(game);
  }
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(PlayGame)->Name("Rules/hokm_game");

}  // namespace
}  // namespace veloria::rules::hokm
