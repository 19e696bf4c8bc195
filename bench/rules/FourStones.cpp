#include <benchmark/benchmark.h>

#include "rules/fourstones/ComputerPlayer.h"

namespace veloria::rules::fourstones {
namespace {

void PlayGame(benchmark::State& state) {
  Random random(1);
  for (auto _ : state) {
    Game game;
    while (game.table.phase != Phase::Over) {
      if (game.table.phase == Phase::Deal) game.Deal(game.NewDeck(random));
      game.Apply(game.table.turn, AiMove(game, game.table.turn, random));
    }
    benchmark::DoNotOptimize(game);
  }
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(PlayGame)->Name("Rules/four_stones_game");

// Half the deck on the table, and an Ace, which has the most captures. In play there are hardly ever more than 17
// cards.
void FindCaptures(benchmark::State& state) {
  const Cards deck = FullDeck(), table(deck.begin(), deck.begin() + 26);
  const Card played = deck.back();
  for (auto _ : state) benchmark::DoNotOptimize(GetPossibilities(played, table));
}
BENCHMARK(FindCaptures)->Name("Rules/four_stones_captures");

}  // namespace
}  // namespace veloria::rules::fourstones
