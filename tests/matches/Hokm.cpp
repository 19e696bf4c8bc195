#include "matches/hokm/MatchHokm.h"

#include <thread>

#include "server/matches/MatchServer.h"
#include "tests/online/Fixture.h"

namespace veloria::matches {
namespace {

using rules::hokm::Game;
using rules::hokm::Phase;

// Shows everything at once.
struct Notes : TableScreen<Game, rules::hokm::Events> {
  std::optional<TableResult> result;

  void Begin(const Start&, Turn) override {}
  void Show(const Game&, const rules::hokm::Events&, Turn) override {}
  void End(const TableResult& ended, Turn) override { result = ended; }
  void Clear() override {}
};

// A player with a device of his own, as far as the match server can tell.
struct Guest {
  Guest(const std::string& id, std::uint16_t port)
      : server((Credentials::Set("LoginToken", ""), World::Get().queue), {.hostAddress = "127.0.0.1", .port = port}),
        property(Json::Record{{"id", id}, {"NickName", id}}) {
    core.settings.minTimeToSpawnBot = 0;
    core.settings.turnTime = 5;
    for (const char* type : {"FourPlayerStandardRoom", "DuelRoom"}) {
      room.tables[type] = [this](OnlineRoomManager&) {
        auto made = std::make_unique<MatchHokm>(room, table);
        hokm = made.get();
        return made;
      };
    }
    server.Connect();
  }

  void Join(int places) {
    const OnlineGameModeInfo map = [&] {
      OnlineGameModeInfo info;
      info.id = "Table";
      info.mapType = models::MapType::Hokm;
      info.playersCount = places;
      info.winCondition = 2;
      return info;
    }();
    server.CreateAndJoin(map.id, places, Json::Record(), property, [=, this](MatchResult result) {
      ASSERT_EQ(result, MatchResult::Succeed);
      room.Enter(map, places == 2 ? "DuelRoom" : "FourPlayerStandardRoom");
    });
  }

  // The game from the seat that the room counts first.
  Game Seen() const {
    Game game = hokm->GetGame();
    const int seats = game.settings.seats, own = room.OwnSeat();
    const auto turn = [&](int seat) { return (seat + own) % seats; };
    auto& table = game.table;
    const auto hands = game.hands;
    const auto memory = table.memory;
    for (int seat = 0; seat < seats; ++seat) {
      game.hands[static_cast<std::size_t>(turn(seat))] = hands[static_cast<std::size_t>(seat)];
      table.memory[static_cast<std::size_t>(turn(seat))] = memory[static_cast<std::size_t>(seat)];
    }
    for (auto* plays : {&table.trick, &table.played}) {
      for (rules::Play& play : *plays) play.seat = turn(play.seat);
    }
    table.hakem = turn(table.hakem);
    table.turn = turn(table.turn);
    if (own % 2 == 1) {
      std::swap(table.points[0], table.points[1]);
      std::swap(table.tricks[0], table.tricks[1]);
    }
    return game;
  }

  RevavIzodaroRealTime service;
  ScreenNotes screens;
  OnlineCoreManager core{service, screens};
  VelorServer server;
  MatchRoom room{core, server};
  Notes table;
  MatchHokm* hokm = nullptr;
  const Json property;
};

class MatchHokmTest : public OnlineTest {
 protected:
  void TearDown() override {
    guests.clear();
    OnlineTest::TearDown();
  }

  Guest& Add(const std::string& id) {
    Guest& guest = *guests.emplace_back(std::make_unique<Guest>(id, server.Port()));
    EXPECT_TRUE(Until([&] { return guest.server.IsLogin(); }));
    return guest;
  }

  // Time passes quickly, but for the link.
  bool Until(const std::function<bool()>& condition) {
    for (int i = 0; i < 20'000 && !condition(); ++i) {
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
  std::vector<std::unique_ptr<Guest>> guests;
};

TEST_F(MatchHokmTest, EverybodyPlaysTheSameGame) {
  for (const int places : {4, 2}) {
    guests.clear();
    for (const char* id : {"a", "b"}) Add(id).Join(places);
    Guest &first = *guests[0], &second = *guests[1];
    ASSERT_TRUE(Until([&] { return first.hokm && second.hokm; }));
    // He plays what he likes, she lets the time run out now and then, two others are played by the computer.
    int moves = 0;
    const bool isOver = Until([&] {
      for (Guest* const guest : {&first, &second}) {
        const auto options = guest->hokm ? guest->hokm->LegalMoves() : std::vector<rules::hokm::Move>();
        if (!options.empty() && (guest == &first || ++moves % 7 != 0)) guest->hokm->Play(options.back());
      }
      return first.table.result && second.table.result;
    });
    ASSERT_TRUE(isOver) << ToString(first.hokm->GetGame());
    EXPECT_EQ(first.Seen(), second.Seen());
    EXPECT_EQ(first.hokm->GetGame().table.phase, Phase::Over);
    const bool areTogether = places == 4 && (first.room.OwnSeat() + second.room.OwnSeat()) % 2 == 0;
    EXPECT_EQ(first.table.result->hasWon == second.table.result->hasWon, areTogether);
  }
}

}  // namespace
}  // namespace veloria::matches
