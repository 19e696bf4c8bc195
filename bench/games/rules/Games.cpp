#include <benchmark/benchmark.h>

#include "base/AtStart.h"
#include "games/fourstones/rules/ComputerPlayer.h"
#include "games/hokm/rules/ComputerPlayer.h"
#include "games/ludo/rules/ComputerPlayer.h"
#include "games/sevendevils/rules/ComputerPlayer.h"
#include "games/shelem/rules/ComputerPlayer.h"
#include "games/uno/rules/ComputerPlayer.h"

namespace veloria::rules {
namespace {

// Measures whole games between computer players. `deal` deals the cards whenever a new hand begins.
template <typename Game>
void MeasureGames(const char* name, void (*deal)(Game& game, Random& random)) {
  benchmark::RegisterBenchmark(name, [=](benchmark::State& state) {
    using Phase = decltype(Game().table.phase);
    Random random(1);
    for (auto _ : state) {
      Game game;
      while (game.table.phase != Phase::Over) {
        if constexpr (requires { Phase::Deal; }) {
          if (game.table.phase == Phase::Deal) deal(game, random);
        }
        const int seat = game.table.turn;
        const auto move = AiMove(game, seat, random);
        if constexpr (requires { game.Apply(seat, move); }) {
          game.Apply(seat, move);
        } else {
          game.Apply(seat, move, random);
        }
      }
      benchmark::DoNotOptimize(game);
    }
    state.SetItemsProcessed(state.iterations());
  });
}

// Measures a single move of a computer player at an online table.
template <typename Game>
void MeasureMovesInRoom(const char* name, void (*deal)(Game& game, Random& random)) {
  benchmark::RegisterBenchmark(name, [=](benchmark::State& state) {
    using Phase = decltype(Game().table.phase);
    Random random(1);
    Game game;
    for (auto _ : state) {
      if (game.table.phase == Phase::Over) game = Game();
      if (game.table.phase == Phase::Deal) deal(game, random);
      const int seat = game.table.turn;
      game.Apply(seat, MoveInRoom(game, seat, true, random));
    }
  });
}

VELORIA_AT_START {
  const auto dealHokm = [](hokm::Game& game, Random& random) { game.Deal(ShuffledDeck(random)); };
  const auto dealShelem = [](shelem::Game& game, Random& random) {
    game.Deal(ShuffledDeck(random), random.Range(0, 4));
  };
  const auto dealStones = [](fourstones::Game& game, Random& random) { game.Deal(game.NewDeck(random)); };
  MeasureGames<hokm::Game>("Rules/hokm_game", dealHokm);
  MeasureGames<shelem::Game>("Rules/shelem_game", dealShelem);
  MeasureGames<fourstones::Game>("Rules/four_stones_game", dealStones);
  MeasureMovesInRoom<hokm::Game>("Rules/hokm_move_in_room", dealHokm);
  MeasureMovesInRoom<shelem::Game>("Rules/shelem_move_in_room", dealShelem);
  MeasureMovesInRoom<fourstones::Game>("Rules/four_stones_move_in_room", dealStones);
  const auto dealOnce = [](auto& game, Random& random) {
    game.Deal(game.NewDeck(random), 0, shedding::Direction::Clockwise);
  };
  MeasureGames<sevendevils::Game>("Rules/seven_devils_game", dealOnce);
  MeasureGames<uno::Game>("Rules/uno_game", dealOnce);
  MeasureGames<ludo::Game>("Rules/ludo_game", nullptr);
}

// Measures the search for all cards that an Ace can capture in Four Stones, with half the deck on the table. The Ace
// has the most possibilities, and real games hardly ever have more than 17 cards there.
void FindCaptures(benchmark::State& state) {
  const Cards deck = FullDeck(), table(deck.begin(), deck.begin() + 26);
  const Card played = deck.back();
  for (auto _ : state) benchmark::DoNotOptimize(fourstones::GetPossibilities(played, table));
}
BENCHMARK(FindCaptures)->Name("Rules/four_stones_captures");

}  // namespace
}  // namespace veloria::rules
