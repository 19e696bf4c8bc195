#include <benchmark/benchmark.h>

#include <thread>

#include "server/Services.h"
#include "tests/server/Client.h"

namespace veloria::server {

// Profiles read by eight players at once from a store on disk; items_per_second is what counts.
void ProfileReads(benchmark::State& state) {
  char pattern[] = "/tmp/veloria-services-XXXXXX";
  const std::filesystem::path folder = mkdtemp(pattern);
  {
    Services services({.port = 0, .data = folder});
    Json record = Json::Record();
    for (int i = 0; i < 150; ++i) record.Set("some_saved_value_" + std::to_string(i), std::to_string(i * 977));
    const std::string upload = Json(Json::Record{{"data", record.Write()}}).Write();

    constexpr int readers = 8;
    constexpr int reads = 500;
    std::vector<std::unique_ptr<Client>> clients;
    for (int i = 0; i < readers; ++i) {
      clients.push_back(std::make_unique<Client>(services.Address("api")));
      clients.back()->SignIn("device " + std::to_string(i));
      clients.back()->Send("PUT", "profile/", upload);
    }
    for (auto _ : state) {
      std::vector<std::thread> threads;
      for (const auto& client : clients) {
        threads.emplace_back([&client] {
          for (int i = 0; i < reads; ++i) {
            if (client->Send("GET", "profile/").status != 200) std::abort();
          }
        });
      }
      for (std::thread& thread : threads) thread.join();
    }
    state.SetItemsProcessed(state.iterations() * readers * reads);
  }
  std::filesystem::remove_all(folder);
}
BENCHMARK(ProfileReads)->Name("Services/profile_reads")->UseRealTime()->Unit(benchmark::kMillisecond);

}  // namespace veloria::server
