#include <benchmark/benchmark.h>

#include "base/Log.h"
#include "bench/DataFolder.h"
#include "bench/ThreadTime.h"
#include "engine/World.h"
#include "services/backend/Social.h"
#include "services/backend/VelorServices.h"
#include "tests/net/http/ScriptedServer.h"

namespace veloria {
namespace {

// Measures how much time of the main thread eight simultaneous requests to the server take, from sending them to
// reading the replies. "busiest_ms" is the most that a single frame spent on them.
void MainThread(benchmark::State& state) {
  ScriptedServer server([](const auto&, auto& line) { line.Answer(200, R"({"data":"{\"small\":1}"})"); });
  log::SetLevel(log::Level::Warning);
  const DataFolder data;
  World world;
  VelorServices::Setting().onlineUrl = server.Url("/");
  int open = 1;
  // Sends a first request before the measurement, since that one also reads the settings and starts the HTTP client.
  Social::GetGameRules([&](const auto&) { --open; });
  while (open > 0) world.queue.Drain();
  double busiest = 0;
  for (auto _ : state) {
    const auto frame = [&](auto work) {
      const double start = ThreadTime();
      work();
      world.queue.Drain();
      const double spent = ThreadTime() - start;
      busiest = std::max(busiest, spent);
      return spent;
    };
    double total = frame([&] {
      for (open = 0; open < 8; ++open) Social::GetGameRules([&](const auto&) { --open; });
    });
    while (open > 0) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      total += frame([] {});
    }
    state.SetIterationTime(total / 1000);
  }
  state.counters["busiest_ms"] = busiest;
}
BENCHMARK(MainThread)->Name("Http/main_thread")->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(200);

}  // namespace
}  // namespace veloria
