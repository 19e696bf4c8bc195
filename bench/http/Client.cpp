#include "http/Client.h"

#include <benchmark/benchmark.h>

#include "tests/http/ScriptedServer.h"

namespace veloria {
namespace {

// What eight parallel small requests cost the main thread, spread over the frames in which they are sent and answered.
// "busiest_ms" is the most that one frame spent on them.
void MainThread(benchmark::State& state) {
  ScriptedServer server([](const auto&, auto& line) { line.Answer(200, R"({"data":"small"})"); });
  MainThreadQueue queue;
  http::Client client(queue);
  double busiest = 0;
  for (auto _ : state) {
    int open = 0;
    const auto frame = [&](auto work) {
      const auto start = std::chrono::steady_clock::now();
      work();
      queue.Drain();
      const std::chrono::duration<double, std::milli> spent = std::chrono::steady_clock::now() - start;
      busiest = std::max(busiest, spent.count());
      return spent.count();
    };
    double total = frame([&] {
      for (open = 0; open < 8; ++open) client.Send({.url = server.Url()}, [&](http::Reply) { --open; });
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
