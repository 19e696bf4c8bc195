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

// What a thousand tables of all games cost the server while computer players play at them: memory, and the share of a
// core. The computer players think as long as usual, but the simulated time passes faster than real time.
void RunningTables(benchmark::State& state) {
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
    const models::RoomMetaData meta{.playersCount = 4, .roomCondition = 7, .haveFirstPlayAi = true};
    for (int i = 0; i < tables; ++i) {
      const net::RoomOption option{.properties = {{{"room_meta_data", models::Serialize(meta)}}}};
      rooms.push_back(
          std::make_unique<Room>(audience, services, std::to_string(i), classes[i % std::size(classes)], option));
      rooms.back()->Open("somebody");
      rooms.back()->Call("somebody",
                         {.functionName = "OnPlayerJoinData", .functionParameters = {{models::ToString(strong)}}});
    }
    pass(15);  // moves the simulated clock on until the games in all measured rooms have begun
    for (const auto& room : rooms) room->OnLinkLost("somebody");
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
BENCHMARK(RunningTables)->Name("Rooms/running_tables")->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace veloria::server
