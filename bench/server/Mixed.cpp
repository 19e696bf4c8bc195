/*
 * Runs the services on a new temporary folder and puts load on them from 200 client threads in the
 * same program. The clients connect and sign in once, outside the measured loop. Each iteration
 * starts one thread per client and ends when the last of them has its answers, so it stands for
 * 200 * 50 = 10,000 requests.
 */
#include <benchmark/benchmark.h>

#include <thread>

#include "server/Services.h"
#include "tests/server/Client.h"

namespace veloria::server {

// 200 players at once, each with a connection of his own; every fifth request uploads a record, the others read.
void Mixed(benchmark::State& state) {
  char pattern[] = "/tmp/veloria-services-XXXXXX";
  const std::filesystem::path folder = mkdtemp(pattern);
  {
    Services services({.port = 0, .data = folder});
    Json record = Json::Record();
    for (int i = 0; i < 150; ++i) record.Set("some_saved_value_" + std::to_string(i), std::to_string(i * 977));
    const std::string upload = Json(Json::Record{{"data", record.Write()}}).Write();

    constexpr int players = 200;
    constexpr int requests = 50;
    std::vector<std::unique_ptr<Client>> clients;
    for (int i = 0; i < players; ++i) {
      clients.push_back(std::make_unique<Client>(services.Address("api")));
      clients.back()->SignIn("device " + std::to_string(i));
    }
    for (auto _ : state) {
      std::vector<std::thread> threads;
      for (const auto& client : clients) {
        threads.emplace_back([&] {
          for (int i = 0; i < requests; ++i) {
            // Request 0 is an upload, so each player has saved a profile before reading it. Of the
            // 50 requests, 10 upload and 40 read.
            const auto answer = i % 5 == 0 ? client->Send("PUT", "profile/", upload) : client->Send("GET", "profile/");
            if (answer.status != 200) std::abort();
          }
        });
      }
      for (std::thread& thread : threads) thread.join();
    }
    state.SetItemsProcessed(state.iterations() * players * requests);
  }
  std::filesystem::remove_all(folder);
}
BENCHMARK(Mixed)->Name("Services/mixed")->UseRealTime()->Unit(benchmark::kMillisecond);

}  // namespace veloria::server
