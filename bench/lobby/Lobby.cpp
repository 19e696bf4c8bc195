#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>

#include "engine/World.h"
#include "engine/draw/DrawOrder.h"
#include "engine/draw/Painter.h"
#include "engine/platform/Application.h"
#include "engine/scene/SceneFiles.h"
#include "lobby/CategoryManager.h"

namespace veloria {

namespace {

// From the tap in the menu to the first frame of the online lobby, which is built then.
void Open(benchmark::State& state) {
  const std::string folder = std::filesystem::temp_directory_path() / ("veloria-bench-" + std::to_string(getpid()));
  Application::Start({.dataFolder = folder});
  World world;
  UseSceneFiles(world);
  for (auto _ : state) {
    state.PauseTiming();
    world.LoadScene("Scenes/MainGame");
    world.Step(0.1);
    state.ResumeTiming();
    CategoryManager::Instance->PlayOnline();
    world.Step(0.016);
  }
  world.Close();
  std::filesystem::remove_all(folder);
}
BENCHMARK(Open)->Name("Lobby/open")->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace veloria
