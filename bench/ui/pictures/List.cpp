/*
 * Runs a world with a list of visitors against a local server that delivers their pictures, and
 * measures the main thread's work for each frame. A frame moves the list, steps the world,
 * collects the draw order, paints it and works out what has changed. The loop then sleeps for the
 * rest of a sixtieth of a second, so that pictures arrive at a realistic pace.
 */
#include <benchmark/benchmark.h>

#include "base/Log.h"
#include "bench/DataFolder.h"
#include "bench/ThreadTime.h"
#include "engine/World.h"
#include "engine/draw/Painter.h"
#include "tests/net/http/ScriptedServer.h"
#include "tests/ui/pictures/People.h"

namespace veloria {

VELORIA_COMPONENT(PersonCell)
VELORIA_COMPONENT(Visitors)

namespace {

// Measures what a frame costs the processor while a list of 10,000 rows scrolls fast and its pictures still arrive.
// "busiest_ms" is the most that a single frame took.
void FrameList(benchmark::State& state) {
  const std::string png = Picture::FromPixels(128, 128, std::vector<std::uint8_t>(128 * 128 * 4, 200)).ToPng();
  ScriptedServer server([&](const auto&, auto& line) { line.Answer(200, png); });
  log::SetLevel(log::Level::Warning);
  const DataFolder data;
  const std::string& folder = data.path;
  std::filesystem::create_directories(folder + "/scenes");
  std::filesystem::copy_file(Application::AssetsFolder() + "/theme.xml", folder + "/theme.xml");
  WriteFile(folder + "/scenes/visitors.xml", visitorsScene);
  {
    World world;
    UseSceneFiles(world);
    SceneFiles files(folder);
    // The builder refers to `files`, which is destroyed before `world`. It must be set before
    // LoadScene asks for the scene.
    world.sceneBuilder = [&](const std::string& name, Object& root) { files.BuildScene(name, root); };
    world.LoadScene("visitors");
    world.Step(0);
    Visitors& visitors = *world.All<Visitors>().at(0);
    std::vector<Visitor> all;
    for (int i = 0; i < 10000; ++i) {
      const std::string number = std::to_string(i);
      // Each row has an address of its own, from /0 to /9999, though the server answers all of
      // them with the same picture.
      all.push_back({i, "Player_" + number, "دست خوبی بود، ممنون " + number, server.Url("/" + number)});
    }
    visitors.LoadData(std::move(all));

    Textures textures;
    // The painters take turns, so one holds the current frame's list and the other the previous
    // one for the comparison below.
    Painter painters[2]{Painter(textures), Painter(textures)};
    DrawOrder order;
    int frame = 0;
    double busiest = 0;
    for (auto _ : state) {
      const auto begin = std::chrono::steady_clock::now();
      const double start = ThreadTime();
      visitors.List().velocity = {0, 2500};
      world.Step(1.0 / 60);
      order.Collect(world);
      painters[frame % 2].Draw(order, 1);
      benchmark::DoNotOptimize(textures.TakeUploads());
      benchmark::DoNotOptimize(painters[0].List().ChangesSince(painters[1].List()));
      const double spent = ThreadTime() - start;
      // Leaves the first frame out of the maximum, though it still counts towards the mean.
      if (frame++ > 0) busiest = std::max(busiest, spent);
      // ThreadTime gives milliseconds and the library expects seconds: 5 ms become 0.005.
      state.SetIterationTime(spent / 1000);
      std::this_thread::sleep_until(begin + std::chrono::microseconds(16667));
    }
    state.counters["busiest_ms"] = busiest;
    state.counters["pictures"] = static_cast<double>(server.Requests().size());
    // Ends the world while `files` and the server still exist.
    world.Quit();
    world.Close();
  }
}
BENCHMARK(FrameList)->Name("Frame/list")->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(300);

}  // namespace

}  // namespace veloria
