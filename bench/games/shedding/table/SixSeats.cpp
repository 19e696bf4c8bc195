#include "bench/MainScene.h"
#include "games/shedding/table/SheddingTableView.h"
#include "games/table/OfflineGames.h"
#include "games/table/OfflineStart.h"
#include "games/table/OfflineTable.h"
#include "games/table/cards/Card.h"

namespace veloria {

namespace {

// Measures what a frame costs the processor at a table for six players while all 52 cards are flying.
void FrameSixSeats(benchmark::State& state) {
  MainScene scene;
  scene.Load();
  Object& table = OfflineGames::TableOf(models::MapType::SevenDevils, *OfflineStart::instance->tables).GetObject();
  SheddingTableView& view = table.Get<SheddingTableView>();
  view.TableInit();
  view.OfflinePlayersSetup({0, 1, 2, 3, 4});
  std::vector<std::vector<int>> hands(6);
  for (std::size_t card = 0; card < 52; ++card) hands[card % 6].push_back(static_cast<int>(card));
  view.Restore(hands, {0}, {});

  const auto step = [&] {
    // Keeps moving the places to which the cards fly, so that no card arrives during the measurement.
    for (const int seat : view.Seats()) {
      for (Card* card : view.Seat(seat).hand->Cards()) card->target.y += scene.frames / 30 % 2 == 0 ? 6.0f : -6.0f;
    }
    scene.Frame();
  };
  // Runs some frames before the measurement, since the first frames also draw pictures that are new.
  for (int i = 0; i < 60 * 10; ++i) step();
  for (auto _ : state) step();
  state.counters["draw calls"] = static_cast<double>(scene.Drawn().Batches().size());
}
BENCHMARK(FrameSixSeats)->Name("Frame/six_seats")->Unit(benchmark::kMicrosecond);

}  // namespace

}  // namespace veloria
