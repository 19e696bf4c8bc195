#include <benchmark/benchmark.h>

#include <filesystem>
#include <thread>

#include "engine/platform/Preferences.h"
#include "games/match/VelorServer.h"
#include "server/matches/MatchServer.h"

namespace veloria::matches {

// Measures how long a message takes from one player's game through the match server to another player's game.
void Relay(benchmark::State& state) {
  // Opens a temporary folder for the game's preferences. It isn't deleted at the end, since the next measurement may
  // still write there.
  const std::filesystem::path folder = std::filesystem::temp_directory_path() / "veloria-bench";
  std::filesystem::create_directories(folder);
  Preferences::Open(folder);
  {
    // The limit for how much each player may send, set so high that this measurement never reaches it.
    const int many = 10'000'000;
    server::MatchServer server(
        {.link = {.messagesPerSecond = many, .burst = many}, .mostTalk = {"kilobytes", many, 60}});
    MainThreadQueue queue;
    const auto wait = [&](const auto& isDone) {
      while (!isDone()) {
        std::this_thread::yield();
        queue.Drain();
      }
    };
    std::vector<std::unique_ptr<VelorServer>> players;
    for (int i = 0; i < 2; ++i) {
      Credentials::Set("LoginToken", "");
      players.push_back(
          std::make_unique<VelorServer>(queue, VelorNetConfig{.hostAddress = "127.0.0.1", .port = server.Port()}));
      VelorServer& player = *players.back();
      player.Connect();
      wait([&] { return player.IsLogin(); });
      player.CreateAndJoin("relay", 2, {}, {}, [](auto) {});
      wait([&] { return player.CurrentRoom() != nullptr; });
    }
    bool isHeard = false;
    players[1]->OnReceivedMessage = [&](const RoomMessage&) { isHeard = true; };
    const Json message = Json::Record{{"send", "card"}, {"value", "[17,4]"}};
    for (auto _ : state) {
      isHeard = false;
      players[0]->SendMessage(message, [](auto) {});
      wait([&] { return isHeard; });
    }
    state.SetItemsProcessed(state.iterations());
  }
}
BENCHMARK(Relay)->Name("Matches/relay")->UseRealTime()->Unit(benchmark::kMicrosecond);

}  // namespace veloria::matches
