#include <benchmark/benchmark.h>

#include "bench/DataFolder.h"
#include "engine/World.h"
#include "games/hokm/online/OnlineHokm.h"
#include "tests/games/online/HokmServer.h"

namespace veloria {
namespace {

struct NoScreen : HokmScreen {
  void Begin(const Start&, Turn) override {}
  void Show(const rules::hokm::Game&, const rules::hokm::Events&, Turn) override {}
  void End(const TableResult&, Turn) override {}
  void Clear() override {}
};

struct NoCalls : RoomCalls {
  using RoomCalls::RoomCalls;
  bool Call(const std::string&, const net::Value::List&) override { return true; }
};

// Measures the time from the arrival of a server's message in an online game of Hokm to the moment when the table can
// show it; every iteration is one message.
void OnlineUpdate(benchmark::State& state) {
  HokmServer server({"a", "b", "c", "d"}, 7, 1);
  const RoomMoment waiting = server.For("a");
  server.Prepare();
  server.Start();
  std::vector<RoomMoment> updates = {server.For("a")};
  while (server.game.table.phase != rules::hokm::Phase::Deal) {
    server.Move();
    updates.push_back(server.For("a"));
  }

  const DataFolder data;
  World world;
  RevavIzodaroRealTime service;
  OnlineScreens screens;
  OnlineCoreManager core(service, screens);
  NoCalls calls(service);
  OnlineRoomManager room(core, calls);
  NoScreen table;
  room.tables["FourPlayerStandardRoom"] = [&](OnlineRoomManager& manager) {
    return std::make_unique<OnlineHokm>(manager, table);
  };
  std::size_t next = updates.size();
  int shown = 0;
  for (auto _ : state) {
    if (next == updates.size()) {
      state.PauseTiming();
      next = 0;
      room.Dispose(false);
      core.currentGameModeData.emplace();
      room.OnCreatedRoom(waiting);
      state.ResumeTiming();
    }
    const RoomMoment now = updates[next++];
    room.OnRoomPropertiesUpdate(now);
    for (; !room.queue.IsEmpty(); ++shown) room.queue.RunNext();
  }
  room.Dispose(false);  // closes the measured game room, so that it doesn't disturb the next measurement
  if (shown < state.iterations()) state.SkipWithError("not every move was shown");
}
BENCHMARK(OnlineUpdate)->Name("Frame/online_update")->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace veloria
