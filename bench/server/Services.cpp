/*
 * Measures the services through real client connections, with the server and its clients in one
 * program. Both benchmarks start the services on a temporary folder, prepare accounts and data
 * outside the measured loop, and remove the folder once the services are gone. Profiles sends
 * requests from many threads at once, while Clans sends one after the other. An answer with a
 * status other than 200 ends the program, so failed requests never count as work done.
 */
#include <benchmark/benchmark.h>

#include <thread>

#include "server/Services.h"
#include "tests/server/Client.h"

namespace veloria::server {

// Measures how many requests for profiles the server answers in a second (items_per_second) when many players ask at
// once. Every `uploadEvery`th request saves a profile instead; 0 means that none does.
void Profiles(benchmark::State& state, int players, int requests, int uploadEvery) {
  char pattern[] = "/tmp/veloria-services-XXXXXX";
  const std::filesystem::path folder = mkdtemp(pattern);
  {
    Services services({.port = 0, .data = folder});
    Json record = Json::Record();
    for (int i = 0; i < 150; ++i) record.Set("some_saved_value_" + std::to_string(i), std::to_string(i * 977));
    const std::string upload = Json(Json::Record{{"data", record.Write()}}).Write();

    std::vector<std::unique_ptr<Client>> clients;
    for (int i = 0; i < players; ++i) {
      clients.push_back(std::make_unique<Client>(services.Address("api")));
      clients.back()->SignIn("device " + std::to_string(i));
      // Saves a profile for each player first, since with `uploadEvery` 0 the measured loop would
      // save none to read.
      clients.back()->Send("PUT", "profile/", upload);
    }
    for (auto _ : state) {
      std::vector<std::thread> threads;
      for (const auto& client : clients) {
        threads.emplace_back([&] {
          for (int i = 0; i < requests; ++i) {
            // Tests for 0 first, since i % 0 is undefined. With `uploadEvery` 5 and 50 requests,
            // the requests 0, 5 and so on up to 45 write.
            const bool writes = uploadEvery > 0 && i % uploadEvery == 0;
            const auto answer = writes ? client->Send("PUT", "profile/", upload) : client->Send("GET", "profile/");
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
// Takes real time, since the main thread mostly waits in join and its own processor time would say
// little.
BENCHMARK_CAPTURE(Profiles, reads, 8, 500, 0)
    ->Name("Services/profile_reads")
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Profiles, mixed, 200, 50, 5)->Name("Services/mixed")->UseRealTime()->Unit(benchmark::kMillisecond);

// The time in which the services answer with a list of a thousand clans.
void Clans(benchmark::State& state) {
  char pattern[] = "/tmp/veloria-services-XXXXXX";
  const std::filesystem::path folder = mkdtemp(pattern);
  {
    Services services({.port = 0, .data = folder});
    // The recursion starts at 1 and ends when 999 has added 1000. The flags run from 0 to 11.
    services.Shared().database.Query(
        "WITH RECURSIVE n (i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 1000)"
        " INSERT INTO clans (name, flag, bio) SELECT 'clan ' || i, i % 12, 'We play every night' FROM n");
    Client client(services.Address("api"));
    client.SignIn("device");
    const std::string form = Json(Json::Record{{"action", "get_clans_list"}}).Write();
    for (auto _ : state) {
      if (client.Send("PUT", "clans/", form).status != 200) std::abort();
    }
  }
  std::filesystem::remove_all(folder);
}
BENCHMARK(Clans)->Name("Services/clans")->UseRealTime()->Unit(benchmark::kMillisecond);

}  // namespace veloria::server
