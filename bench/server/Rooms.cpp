#include <benchmark/benchmark.h>
#include <unistd.h>

#include <ctime>
#include <filesystem>
#include <fstream>

#include "base/SharedTime.h"
#include "models/json/Packing.h"
#include "models/room/RoomMetaData.h"
#include "server/core/KeptRooms.h"
#include "server/rooms/Keeper.h"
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

double ProcessorTime(clockid_t clock) {
  timespec time{};
  clock_gettime(clock, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

}  // namespace

// What a thousand tables of all games cost the server: memory, and the share of a core. Computer players play at them,
// or two people with computer players, while somebody watches. People wait until the server plays for them. Everybody
// takes as long as usual, but the simulated time passes faster than real time. Tables with `areKept` outlive the
// services. Each case needs a process of its own, since later ones find their memory warm.
void RunningTables(benchmark::State& state, bool havePeople, bool areKept) {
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
    char folder[] = "/tmp/veloria-bench-XXXXXX";
    std::optional<Database> players;
    std::optional<KeptRooms> kept;
    if (areKept) {
      players.emplace(std::filesystem::path(mkdtemp(folder)) / "players.db", [](auto&) {});
      kept.emplace(folder, *players, [] { return 0; });
    }
    double longest = 0;
    const auto keep = [&] {
      const double begun = ProcessorTime(CLOCK_THREAD_CPUTIME_ID);
      std::map<std::string, std::optional<KeptRooms::Entry>> changes;
      for (const auto& room : rooms) {
        if (!room->TakeChange()) continue;
        Keeper keeper;
        room->Keep(keeper);
        changes[room->Id()] = KeptRooms::Entry{.state = keeper.Take(), .players = room->Payers()};
      }
      kept->Write(std::move(changes));
      longest = std::max(longest, ProcessorTime(CLOCK_THREAD_CPUTIME_ID) - begun);
      kept->Write("last", {}).wait();  // since the simulated time is faster than the disk
    };
    const auto pass = [&](int seconds) {
      for (int i = 0; i < 10 * seconds; ++i) {
        SharedTime::MoveOn(std::chrono::milliseconds(100));
        for (const auto& room : rooms) room->Tick();
        if (areKept) keep();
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
      longest = 0;
      const double begun = ProcessorTime(CLOCK_PROCESS_CPUTIME_ID);
      pass(seconds);
      state.counters["core_percent"] = 100 * (ProcessorTime(CLOCK_PROCESS_CPUTIME_ID) - begun) / seconds;
      state.counters["longest_ms"] = 1000 * longest;
    }
    state.counters["megabytes"] = Megabytes() - before;
    kept.reset();
    if (areKept) std::filesystem::remove_all(folder);
  }
  SharedTime::Leave();
}
BENCHMARK_CAPTURE(RunningTables, , false, false)->Name("Rooms/running_tables")->Iterations(1);
BENCHMARK_CAPTURE(RunningTables, , true, false)->Name("Rooms/tables_with_people")->Iterations(1);
BENCHMARK_CAPTURE(RunningTables, , true, true)->Name("Rooms/kept_tables_with_people")->Iterations(1);

}  // namespace veloria::server
