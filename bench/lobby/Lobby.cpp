#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/World.h"
#include "engine/draw/Painter.h"
#include "engine/input/Input.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/SceneFiles.h"
#include "lobby/CategoryManager.h"
#include "lobby/OnlineMaps.h"
#include "lobby/OnlineUIManager.h"
#include "maps/MapCatalogue.h"
#include "maps/OnlineDoor.h"
#include "ui/scroll/SnapScrollHelper.h"

namespace veloria {

namespace {

// The main scene, with all that a frame costs but the graphics card's part.
struct Scene {
  Scene() {
    Application::Start({.dataFolder = std::filesystem::temp_directory_path() / "veloria-bench"});
    Preferences::DeleteAll();
    UseSceneFiles(world);
    Load();
  }
  void Load() {
    textures.Clear();
    world.LoadScene("Scenes/MainGame");
    Frame();
    Frame();                      // it is loaded in one and starts in the next
    OnlineDoor::enter = nullptr;  // no server is asked
    OnlineDoor::connect = nullptr;
    FillUp(MapCatalogue::onlineCategories, 11);
    FillUp(MapCatalogue::onlineGameModeInfo, 40);
  }
  // As long as such a list may become.
  template <typename Entry>
  static void FillUp(std::vector<Entry>& entries, std::size_t size) {
    for (std::size_t i = 0; entries.size() < size; ++i) entries.push_back(entries[i]);
  }
  void Frame() {
    world.Step(1.0 / 60);
    order.Collect(world);
    painters[frame++ % 2].Draw(order, 1);
    benchmark::DoNotOptimize(textures.TakeUploads());
  }

  World world;
  Input input{world};
  Textures textures;
  Painter painters[2]{Painter(textures), Painter(textures)};
  DrawOrder order;
  int frame = 0;
};

// From the tap in the menu to the first frame of the online lobby, which is built and drawn then.
void Open(benchmark::State& state) {
  Scene scene;
  for (auto _ : state) {
    state.PauseTiming();
    scene.Load();
    state.ResumeTiming();
    CategoryManager::Instance->PlayOnline();
    scene.Frame();
  }
}
BENCHMARK(Open)->Name("Lobby/open")->Unit(benchmark::kMillisecond)->UseRealTime();

// From there to the first frame of a game's maps.
void OpenMaps(benchmark::State& state) {
  Scene scene;
  for (auto _ : state) {
    state.PauseTiming();
    scene.Load();
    CategoryManager::Instance->PlayOnline();
    scene.Frame();
    state.ResumeTiming();
    CategoryManager::Instance->Online().RejoinToCategory(MapType::Hokm);
    scene.Frame();
  }
}
BENCHMARK(OpenMaps)->Name("Lobby/open-maps")->Unit(benchmark::kMillisecond)->UseRealTime();

// A frame in which the list of one game moves, with all maps of the catalogue in it.
void Scroll(benchmark::State& state) {
  Scene scene;
  for (const OnlineMapRecord& map : MapCatalogue::onlineGameModeInfo) map->mapType = MapType::Hokm;
  CategoryManager::Instance->PlayOnline();
  CategoryManager::Instance->Online().RejoinToCategory(MapType::Hokm);
  scene.Frame();
  const OnlineMaps& maps = *scene.world.ActiveScene().FindBelow<OnlineMaps>();
  ScrollBarHelper& view = *maps.snapScrollHelper->scrollRect;
  float place = 0;
  const auto move = [&] {
    place += 0.002f;
    view.SetHorizontalNormalizedPosition(place - std::floor(place));
    scene.Frame();
  };
  // Pictures are drawn when they are first seen; that is not what is measured.
  for (int i = 0; i < 500; ++i) move();
  for (auto _ : state) move();
  state.counters["maps"] = static_cast<double>(maps.gameModes.size());
}
BENCHMARK(Scroll)->Name("Lobby/scroll")->Unit(benchmark::kMicrosecond);

}  // namespace

}  // namespace veloria
