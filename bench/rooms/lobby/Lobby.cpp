#include "bench/MainScene.h"
#include "games/maps/MapCatalogue.h"
#include "rooms/lobby/CategoryManager.h"
#include "rooms/lobby/OnlineMaps.h"
#include "rooms/lobby/OnlineUIManager.h"
#include "tests/rooms/lobby/OpenHouse.h"
#include "ui/lists/scrolling/SnapScrollHelper.h"

namespace veloria {

namespace {

// The online lobby for the benchmarks, with lists as long as they can become.
struct FullLobby : MainScene {
  FullLobby() { Load(); }
  void Load() {
    textures.Clear();
    MainScene::Load();
    OnlineDoor::play = &house;
    FillUp(MapCatalogue::onlineCategories, 11);
    FillUp(MapCatalogue::onlineGameModeInfo, 40);
  }
  template <typename Entry>
  static void FillUp(std::vector<Entry>& entries, std::size_t size) {
    for (std::size_t i = 0; entries.size() < size; ++i) entries.push_back(entries[i]);
  }

  OpenHouse house;
};

// The time from the tap in the menu to the first frame of the online lobby, which is built and drawn then.
void Open(benchmark::State& state) {
  FullLobby scene;
  for (auto _ : state) {
    state.PauseTiming();
    scene.Load();
    state.ResumeTiming();
    CategoryManager::instance->PlayOnline();
    scene.Frame();
  }
}
BENCHMARK(Open)->Name("Lobby/open")->Unit(benchmark::kMillisecond)->UseRealTime();

// Measures the time from a tap on a game in the lobby to the first frame that lists this game's maps, the kinds of
// tables at which it is played.
void OpenMaps(benchmark::State& state) {
  FullLobby scene;
  for (auto _ : state) {
    state.PauseTiming();
    scene.Load();
    CategoryManager::instance->PlayOnline();
    scene.Frame();
    state.ResumeTiming();
    CategoryManager::instance->Online().RejoinToCategory(MapType::Hokm);
    scene.Frame();
  }
}
BENCHMARK(OpenMaps)->Name("Lobby/open-maps")->Unit(benchmark::kMillisecond)->UseRealTime();

// Measures a frame while the player scrolls the list of a game's maps (kinds of tables). To make the list long, the
// maps of all games are put into it.
void Scroll(benchmark::State& state) {
  FullLobby scene;
  for (const OnlineMapRecord& map : MapCatalogue::onlineGameModeInfo) map->mapType = MapType::Hokm;
  CategoryManager::instance->PlayOnline();
  CategoryManager::instance->Online().RejoinToCategory(MapType::Hokm);
  scene.Frame();
  const OnlineMaps& maps = *scene.world.ActiveScene().FindBelow<OnlineMaps>();
  ScrollBarHelper& view = *maps.snapScrollHelper->scrollRect;
  float place = 0;
  const auto move = [&] {
    place += 0.002f;
    view.SetHorizontalNormalizedPosition(place - std::floor(place));
    scene.Frame();
  };
  // Runs some frames before the measurement, since the first frames also draw pictures that are new.
  for (int i = 0; i < 500; ++i) move();
  for (auto _ : state) move();
  state.counters["maps"] = static_cast<double>(maps.gameModes.size());
}
BENCHMARK(Scroll)->Name("Lobby/scroll")->Unit(benchmark::kMicrosecond);

}  // namespace

}  // namespace veloria
