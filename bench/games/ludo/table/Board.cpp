#include "bench/MainScene.h"
#include "games/ludo/table/OfflineLudoHelper.h"
#include "games/maps/MapCatalogue.h"
#include "games/table/OfflineStart.h"
#include "ui/UIManager.h"

namespace veloria {

namespace {

// Plays instead of a person: moves the first piece that the rules allow. The die rolls by itself.
void MoveForThePlayer() {
  if (!UIManager::instance->table) return;
  OfflineLudoHelper& table = UIManager::instance->table->Get<OfflineLudoHelper>();
  const rules::ludo::Game& game = table.GetGame();
  if (!table.IsMyTurn() || game.table.phase != rules::ludo::Phase::Move) return;
  table.Choose(game.LegalMoves(0).front());
}

// Measures what a frame costs the processor during a game of Ludo, while four players move their sixteen pieces.
void FrameLudoBoard(benchmark::State& state) {
  MainScene scene;
  Preferences::SetInt("auto_dice", 1);
  scene.Load();
  const auto& maps = MapCatalogue::offlineGameModeInfo;
  const auto map = std::ranges::find(maps, MapType::Mench, [](const auto& entry) { return entry->mapType; });
  (*map)->playersCount = (*map)->winCondition = 4;
  OfflineStart::instance->StartNewGame(static_cast<int>(map - maps.begin()));

  std::size_t calls = 0;
  const auto step = [&] {
    MoveForThePlayer();
    scene.Frame();
    std::size_t now = scene.Drawn().Batches().size();
    for (const SpacePicture& space : scene.Drawn().spaces) now += space.parts.size();
    calls = std::max(calls, now);
  };
  // Runs a minute of frames before the measurement, since the first frames also draw pictures that are new.
  for (int i = 0; i < 60 * 60; ++i) step();
  calls = 0;
  for (auto _ : state) step();
  state.counters["draw calls"] = static_cast<double>(calls);
}
BENCHMARK(FrameLudoBoard)->Name("Frame/ludo_board")->Unit(benchmark::kMicrosecond)->Iterations(60 * 300);

}  // namespace

}  // namespace veloria
