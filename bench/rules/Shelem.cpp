/*
 * Times whole games of Shelem, shuffling included, with the computer player choosing every move.
 */
#include <benchmark/benchmark.h>

#include "rules/shelem/ComputerPlayer.h"

namespace veloria::rules::shelem {
namespace {

void PlayGame(benchmark::State& state) {
  Random random(1);
  for (auto _ : state) {
    Game game;
    while (game.table.phase != Phase::Over) {
      // Checked before each move, because a game may return to this phase for another hand.
      if (game.table.phase == Phase::Deal) game.Deal(ShuffledDeck(random), random.Range(0, 4));
      game.Apply(game.table.turn, AiMove(game, game.table.turn, random));
    }
    benchmark::DoNotOptimize(game);
  }
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(PlayGame)->Name("Rules/shelem_game");

}  // namespace
}  // namespace veloria::rules::shelem
