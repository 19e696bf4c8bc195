#include <numeric>

#include "server/rooms/Keeper.h"
#include "tests/server/TableFixture.h"

namespace veloria::server {

namespace {

struct Nobody : Audience {
  void OnRequest(const std::string&, const net::Envelope&) override {}
};

// Lets a table play on to its end, and returns all states of its game.
std::vector<std::string> PlayOn(Room& room, const std::function<void()>& watch = {}) {
  const char* const record = room.Type() == "ClassicLudoRoom" ? "room_dynamic_data" : "room_round_data";
  std::vector<std::string> states;
  for (int i = 0; i < 100'000; ++i) {
    const Properties& records = room.GetProperties();
    if (states.empty() || states.back() != records.at(record)) states.push_back(records.at(record));
    if (models::Deserialize<models::RoomMetaData>(records.at("room_meta_data"))->roomState ==
        models::RoomState::Ended) {
      return states;
    }
    if (watch) watch();
    SharedTime::MoveOn(std::chrono::milliseconds(100));
    room.Tick();
  }
  throw Error("the game doesn't end");
}

}  // namespace

using KeptRoomsTest = TableTest;

TEST_F(KeptRoomsTest, EachGameGoesOnAsItWouldHave) {
  struct Moment {
    std::string kept;
    RoomServices services;  // with the luck that the game would have had
  };
  for (const auto& [type, people] : std::map<std::string, std::string>{{"FourPlayerStandardRoom", "abcd"},
                                                                       {"DuelRoom", "ab"},
                                                                       {"ShelemStandardRoom", "abcd"},
                                                                       {"SevenDevilsRoom", "abcdef"},
                                                                       {"UNORoom", "abcdef"},
                                                                       {"FourStoneRoom", "abcd"},
                                                                       {"ClassicLudoRoom", "ab"}}) {
    SCOPED_TRACE(type);
    Random luck(7);
    services.chance = {.deck =
                           [luck](float, float) mutable {
                             std::vector<int> deck(52);
                             std::iota(deck.begin(), deck.end(), 0);
                             luck.Shuffle(deck);
                             return deck;
                           },
                       .lot = [luck](int count) mutable { return luck.Range(0, count); },
                       .dice = [luck](int) mutable { return luck.Range(1, 7); }};
    StartAlone(type, {.roomCondition = 2}, people);
    std::vector<Moment> moments;
    std::size_t ticks = 0;
    const std::vector<std::string> states = PlayOn(*room, [&] {
      if (++ticks % 150 != 0) return;
      Keeper keeper;
      room->Keep(keeper);
      moments.push_back({keeper.Take(), services});
    });
    while (!IsQuiet()) Next();
    ASSERT_GT(moments.size(), 3);
    for (const Moment& moment : moments) {
      Nobody nobody;
      Keeper keeper(moment.kept);
      Room again(nobody, moment.services, "room", type, keeper);
      const std::vector<std::string> rest = PlayOn(again);
      ASSERT_LE(rest.size(), states.size());
      EXPECT_TRUE(std::equal(rest.begin(), rest.end(), states.end() - std::ssize(rest)));
    }
  }
}

}  // namespace veloria::server
