#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/World.h"
#include "engine/draw/Painter.h"
#include "engine/input/Input.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/SceneFiles.h"
#include "games/ludo/OfflineLudoHelper.h"
#include "games/table/OfflineStart.h"
#include "maps/MapCatalogue.h"
#include "ui/UIManager.h"

namespace veloria {

namespace {

// Moves the first piece that may move; the die rolls by itself.
void PlayForThePlayer() {
  if (!UIManager::instance->table) return;
  OfflineLudoHelper& table = UIManager::instance->table->Get<OfflineLudoHelper>();
  const rules::ludo::Game& game = table.GetGame();
  if (!table.IsMyTurn() || game.table.phase != rules::ludo::Phase::Move) return;
  table.Choose(game.LegalMoves(0).front());
}

// What a frame of Ludo costs beside the graphics card's part, while four players move their sixteen pieces.
void FrameLudoBoard(benchmark::State& state) {
  Application::Start({.dataFolder = std::filesystem::temp_directory_path() / "veloria-bench"});
  Preferences::DeleteAll();
  Preferences::SetInt("auto_dice", 1);
  World world;
  Input input(world);
  UseSceneFiles(world);
  world.LoadScene("Scenes/MainGame");
  while (!OfflineStart::instance || MapCatalogue::offlineGameModeInfo.empty()) world.Step(1.0 / 60);
  const auto& maps = MapCatalogue::offlineGameModeInfo;
  const auto map = std::ranges::find(maps, MapType::Mench, [](const auto& entry) { return entry->mapType; });
  (*map)->playersCount = (*map)->winCondition = 4;
  OfflineStart::instance->StartNewGAme(static_cast<int>(map - maps.begin()));

  Textures textures;
  Painter painters[2]{Painter(textures), Painter(textures)};
  DrawOrder order;
  int frame = 0;
  std::size_t calls = 0;
  const auto step = [&] {
    PlayForThePlayer();
    world.Step(1.0 / 60);
    order.Collect(world);
    Painter& painter = painters[frame++ % 2];
    painter.Draw(order, 1);
    benchmark::DoNotOptimize(textures.TakeUploads());
    std::size_t now = painter.List().Batches().size();
    for (const SpacePicture& space : painter.List().spaces) now += space.parts.size();
    calls = std::max(calls, now);
  };
  // Pictures are drawn when they are first seen; that is not what is measured.
  for (int i = 0; i < 60 * 60; ++i) step();
  calls = 0;
  for (auto _ : state) step();
  state.counters["draw calls"] = static_cast<double>(calls);
}
BENCHMARK(FrameLudoBoard)->Name("Frame/ludo_board")->Unit(benchmark::kMicrosecond)->Iterations(60 * 300);

}  // namespace

}  // namespace veloria
