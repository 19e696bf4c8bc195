#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/World.h"
#include "engine/draw/Painter.h"
#include "engine/input/Input.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/SceneFiles.h"
#include "games/cardtable/Card.h"
#include "games/shedding/SheddingTableView.h"
#include "games/table/OfflineGames.h"
#include "games/table/OfflineStart.h"
#include "games/table/OfflineTable.h"

namespace veloria {

namespace {

// What a frame of the table of six costs beside the graphics card's part while all 52 cards are on their way.
void FrameSixSeats(benchmark::State& state) {
  Application::Start({.dataFolder = std::filesystem::temp_directory_path() / "veloria-bench"});
  Preferences::DeleteAll();
  World world;
  Input input(world);
  UseSceneFiles(world);
  world.LoadScene("Scenes/MainGame");
  while (!OfflineStart::instance) world.Step(1.0 / 60);
  Object& table = OfflineGames::TableOf(models::MapType::SevenDevils, *OfflineStart::instance->tables).GetObject();
  SheddingTableView& view = table.Get<SheddingTableView>();
  view.TableInit();
  view.OfflinePlayersSetup({0, 1, 2, 3, 4});
  std::vector<std::vector<int>> hands(6);
  for (std::size_t card = 0; card < 52; ++card) hands[card % 6].push_back(static_cast<int>(card));
  view.Restore(hands, {0}, {});

  Textures textures;
  Painter painters[2]{Painter(textures), Painter(textures)};
  DrawOrder order;
  int frame = 0;
  const auto step = [&] {
    // They never arrive.
    for (const int seat : view.Seats()) {
      for (Card* card : view.Seat(seat).hand->Cards()) card->target.y += frame / 30 % 2 == 0 ? 6.0f : -6.0f;
    }
    world.Step(1.0 / 60);
    order.Collect(world);
    painters[frame++ % 2].Draw(order, 1);
    benchmark::DoNotOptimize(textures.TakeUploads());
  };
  // Pictures are drawn when they are first seen; that is not what is measured.
  for (int i = 0; i < 60 * 10; ++i) step();
  for (auto _ : state) step();
  state.counters["draw calls"] = static_cast<double>(painters[0].List().Batches().size());
}
BENCHMARK(FrameSixSeats)->Name("Frame/six_seats")->Unit(benchmark::kMicrosecond);

}  // namespace

}  // namespace veloria
