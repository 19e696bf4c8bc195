#include <benchmark/benchmark.h>
#include <unistd.h>

#include <ctime>
#include <fstream>

#include "base/SharedTime.h"
#include "models/json/Packing.h"
#include "models/room/RoomMetaData.h"
#include "server/rooms/Room.h"
#include "tests/server/QuietServices.h"

namespace veloria::server {

namespace {

struct Nobody : Audience {
  void OnRequest(const std::string&, const net::Envelope&) override {}
};

double Megabytes() {
  long size = 0;
  long resident = 0;
  std::ifstream("/proc/self/statm") >> size >> resident;
  return static_cast<double>(resident) * static_cast<double>(sysconf(_SC_PAGESIZE)) / 1e6;
}

double ProcessorTime() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

}  // namespace

// What a thousand tables of all games cost the server: memory, and the share of a core. Computer players play at them,
// or two people with computer players, while somebody watches. People wait until the server plays for them. Everybody
// takes as long as usual, but the simulated time passes faster than real time.
void RunningTables(benchmark::State& state, bool havePeople) {
  constexpr int tables = 1000;
  // Somebody who has won so much that their opponents always think ahead.
  const models::RoomOnlinePlayer strong{.gameHistory =
                                            models::GameHistory{{{"", std::vector(20, models::GameHistoryType::Win)}}}};
  constexpr const char* classes[] = {"FourPlayerStandardRoom", "DuelRoom", "ShelemStandardRoom",
                                     "SevenDevilsRoom",        "UNORoom",  "FourStoneRoom",
                                     "ClassicLudoRoom"};
  const std::string file = "/tmp/veloria-bench-time-" + std::to_string(getpid());
  SharedTime::Join(file);
  unlink(file.c_str());
  const double before = Megabytes();
  {
    Nobody audience;
    const RoomServices services = QuietServices();
    std::vector<std::unique_ptr<Room>> rooms;
    const auto pass = [&](int seconds) {
      for (int i = 0; i < 10 * seconds; ++i) {
        SharedTime::MoveOn(std::chrono::milliseconds(100));
        for (const auto& room : rooms) room->Tick();
      }
    };
    const models::RoomMetaData meta{
        .haveVisitor = true, .visitorPlayersCount = 1, .playersCount = 4, .roomCondition = 7, .haveFirstPlayAi = true};
    const auto introduce = [&](Room& room, const char* player) {
      room.Call(player, {.functionName = "OnPlayerJoinData", .functionParameters = {{models::ToString(strong)}}});
    };
    for (int i = 0; i < tables; ++i) {
      const net::RoomOption option{.properties = {{{"room_meta_data", models::Serialize(meta)}}}};
      rooms.push_back(
          std::make_unique<Room>(audience, services, std::to_string(i), classes[i % std::size(classes)], option));
      rooms.back()->Open("somebody");
      if (havePeople) rooms.back()->Join("friend", "");
      introduce(*rooms.back(), "somebody");
      if (havePeople) introduce(*rooms.back(), "friend");
    }
    pass(15);  // moves the simulated clock on until the games in all measured rooms have begun
    for (const auto& room : rooms) {
      havePeople ? room->Join("spectator", "") : room->OnLinkLost("somebody");
      if (havePeople) introduce(*room, "spectator");
    }
    constexpr int seconds = 60;
    for (auto _ : state) {
      const double begun = ProcessorTime();
      pass(seconds);
      state.counters["core_percent"] = 100 * (ProcessorTime() - begun) / seconds;
    }
    state.counters["megabytes"] = Megabytes() - before;
  }
  SharedTime::Leave();
}
BENCHMARK_CAPTURE(RunningTables, , false)->Name("Rooms/running_tables")->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(RunningTables, , true)
    ->Name("Rooms/tables_with_people")
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);

}  // namespace veloria::server
