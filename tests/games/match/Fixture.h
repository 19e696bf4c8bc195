#pragma once

#include <functional>
#include <thread>

#include "games/match/MatchRoom.h"
#include "games/match/VelorServer.h"
#include "server/matches/MatchServer.h"
#include "tests/games/online/Fixture.h"

namespace veloria::matches {

// A player in a test of the match server. For the server they look like a player with a device of their own. `Leader`
// is the class that runs their card or board game.
template <typename Leader>
struct Guest {
  using Game = std::remove_cvref_t<decltype(std::declval<Leader>().GetGame())>;
  using Events = typename Leader::Events;

  // Replaces a player's table on the screen: shows every event at once, without animations.
  struct Notes : TableScreen<Game, Events> {
    using Base = TableScreen<Game, Events>;
    std::optional<TableResult> result;

    void Begin(const typename Base::Start&, typename Base::Turn) override {}
    void Show(const Game&, const Events&, typename Base::Turn) override {}
    void End(const TableResult& ended, typename Base::Turn) override { result = ended; }
    void Clear() override {}
  };

  Guest(const std::string& id, const std::string& host, std::uint16_t port)
      : server((Credentials::Set("LoginToken", ""), World::Get().queue), {.hostAddress = host, .port = port}),
        property(Json::Record{{"id", id}, {"NickName", id}}) {
    core.settings.minTimeToSpawnBot = 0;
    core.settings.turnTime = 5;
    server.Connect();
  }

  void Join(const OnlineGameModeInfo& map, const std::string& roomType) {
    room.tables[roomType] = [this](OnlineRoomManager&) {
      auto made = std::make_unique<Leader>(room, table);
      leader = made.get();
      return made;
    };
    const Json conditions = Json::Record{{"starter_player", 1}};
    server.CreateAndJoin(map.id, map.playersCount, conditions, property, [=, this](MatchResult result) {
      ASSERT_EQ(result, MatchResult::Succeed);
      room.Enter(map, roomType);
    });
  }

  RevavIzodaroRealTime service;
  ScreenNotes screens;
  OnlineCoreManager core{service, screens};
  VelorServer server;
  MatchRoom room{core, server};
  Notes table;
  Leader* leader = nullptr;
  const Json property;
};

template <typename Leader>
class MatchTest : public OnlineTest {
 protected:
  void TearDown() override {
    guests.clear();
    OnlineTest::TearDown();
  }

  Guest<Leader>& Add(const std::string& id, const std::string& host = "127.0.0.1") {
    Guest<Leader>& guest = *guests.emplace_back(std::make_unique<Guest<Leader>>(id, host, server.Port()));
    EXPECT_TRUE(Until([&] { return guest.server.IsLogin(); }));
    return guest;
  }

  // Lets the games run much faster than the clock, while the network keeps its normal speed, until the condition is
  // true.
  bool Until(const std::function<bool()>& condition, int frames = 20'000) {
    for (int i = 0; i < frames && !condition(); ++i) {
      World::Get().queue.Drain();
      for (const auto& guest : guests) {
        guest->server.Update(0.001f, 0.001f, true);
        guest->room.Step(0.25f);
      }
      std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    return condition();
  }

  server::MatchServer server{{}};
  std::vector<std::unique_ptr<Guest<Leader>>> guests;
};

}  // namespace veloria::matches
