/*
 * Checks that rooms outlive the death of the services. The first tests write a running table into
 * a Keeper, build a new Room from the resulting string and let it play on by moving the shared
 * clock. The later ones use KeptRooms with real database files in a temporary folder, and start it
 * anew over that folder to see which rooms go on. The files carry the state from one life to the
 * next, so the order of starts, writes and changes to the files matters.
 */
#include <fstream>
#include <numeric>

#include "server/core/KeptRooms.h"
#include "server/rooms/Keeper.h"
#include "tests/server/TableFixture.h"

namespace veloria::server {

namespace {

// The audience of restored rooms whose requests need no answer.
struct Nobody : Audience {
  void OnRequest(const std::string&, const net::Envelope&) override {}
};

// Lets a table play on to its end, and returns all states of its game.
std::vector<std::string> PlayOn(Room& room, const std::function<void()>& watch = {}) {
  const char* const record = room.Type() == "ClassicLudoRoom" ? "room_dynamic_data" : "room_round_data";
  std::vector<std::string> states;
  // At 100 ms a tick, the limit is 10,000 seconds of game time. A game that hangs thus ends in an
  // error and not in an endless loop.
  for (int i = 0; i < 100'000; ++i) {
    const Properties& records = room.GetProperties();
    // Equal neighbours are left out, so the list shows the changes of the game and not the number
    // of ticks between them. Noting the state before the check for the end puts the last one on
    // the list too.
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

class KeptRoomsTest : public TableTest {
 protected:
  // Lets the services die, and the room go on with new ones, before anybody is back.
  void DieAndGoOn(Audience& audience) {
    Keeper keeper;
    room->Keep(keeper);
    const std::string kept = keeper.Take();
    Keeper reader(kept);
    // The new room is complete before the assignment destroys the old one, so `room->Type()` can
    // still be read here.
    room = std::make_unique<Room>(audience, services, "room", room->Type(), reader);
  }
};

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
    // Each lambda owns a copy of `luck` and moves it on with every call. A later copy of the
    // services therefore also holds how far the three sequences have come, and a restored game
    // draws what the first one drew.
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
      // Keeps the room at every 150th tick, which is every 15 seconds of game time.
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
      // The restored game must repeat the tail of the first one: if that had 40 states and 12 are
      // left, they must equal the last 12. The check of the sizes comes first, because otherwise
      // the subtraction could lead to before the beginning of `states`.
      EXPECT_TRUE(std::equal(rest.begin(), rest.end(), states.end() - std::ssize(rest)));
    }
  }
}

TEST_F(KeptRoomsTest, WhoeverStaysAwayGivesWayToTheComputerAlsoIfTheServicesDieTwice) {
  Start("DuelRoom", {.roomCondition = 2}, "ab");
  Nobody nobody;
  for (int deaths = 0; deaths < 2; ++deaths) {
    DieAndGoOn(nobody);
    // The second death comes soon after the first, while both players are still away.
    Pass(1);
  }
  Pass(20);
  for (const models::RoomOnlinePlayer& player : Now<models::RoomPlayersData>("room_players_data").onlinePlayers) {
    EXPECT_EQ(player.playerType, models::OnlinePlayerType::Bot) << player.name;
  }
}

TEST_F(KeptRoomsTest, WhoeverWaitsForAGameHasTimeToComeBack) {
  Open("FourPlayerStandardRoom", {.haveAi = true, .playersCount = 4, .roomCondition = 7});
  Enter("b");
  // Three invitations, each followed by a wait of 14, make the room 42 older before the services
  // die. This long wait must not count against a and b when they return.
  for (const char* const invited : {"c", "d", "e"}) {
    room->NoteInvitation("a", invited, true);
    Pass(14);
  }
  Nobody nobody;
  DieAndGoOn(nobody);
  Pass(5);
  for (const char* const player : {"a", "b"}) EXPECT_TRUE(room->Return(player));
}

TEST(KeptRooms, ARoomThatEndsTheServicesTwiceIsLostAndSoAreAllAfterALongDeath) {
  char pattern[] = "/tmp/veloria-kept-XXXXXX";
  const std::filesystem::path folder = mkdtemp(pattern);
  Database players(folder / "players.db", [](auto&) {});
  std::int64_t now = 1000;
  // Starts the services anew. `culprit` is the room on which the former ones had worked when they died.
  const auto start = [&](const std::string& culprit) {
    // Opening for both reading and writing keeps the content of the file, which must exist
    // already. The name goes behind the first eight bytes, so what stands there survives.
    if (!culprit.empty()) std::ofstream(folder / "life", std::ios::in | std::ios::out).seekp(sizeof now) << culprit;
    auto kept = std::make_unique<KeptRooms>(folder, players, [&] { return now; });
    kept->NoteLife();
    return kept;
  };
  // The temporary object is destroyed at the end of each such statement, so one life is over
  // before the next begins.
  start("")->Write({{"good", KeptRooms::Entry{.players = {"one"}}}, {"bad", KeptRooms::Entry{.players = {"two"}}}});
  EXPECT_TRUE(start("bad")->GoesOn("bad")) << "an attack from outside may have met it by chance";
  // A start without a culprit doesn't clear the first death of "bad", so the next one that names
  // it is the second.
  EXPECT_TRUE(start("")->GoesOn("bad"));
  EXPECT_FALSE(start("bad")->GoesOn("bad"));
  now += 600;
  // The last life was noted at 1000 and this one starts at 1600: a gap of 600 still spares "good".
  // The next gap, from 1600 to 2201, is 601, and then both rooms are lost.
  EXPECT_THAT(start("")->Players(true), testing::ElementsAre("one"));
  now += 601;
  EXPECT_THAT(start("")->Players(false), testing::UnorderedElementsAre("one", "two"));
  std::filesystem::remove_all(folder);
}

TEST(KeptRooms, WhatTheDiskRefusesComesLaterAndHoldsUpNoOtherRoom) {
  char pattern[] = "/tmp/veloria-kept-XXXXXX";
  const std::filesystem::path folder = mkdtemp(pattern);
  constexpr std::chrono::seconds longest{10};
  const auto change = [&](const char* file, const char* statement) {
    // Uses a connection of its own, so the database can be changed while KeptRooms works with it.
    Database(folder / file, [](auto&) {}).Query(statement);
  };
  Database players(folder / "players.db",
                   [](Database& made) { made.Query("CREATE TABLE prizes (player TEXT NOT NULL)"); });
  const auto bring = [&](KeptRooms& kept, const std::string& room, const char* player) {
    // The work may run after this call has returned, so it holds `player` by value.
    kept.Bring(room, [&players, player] { players.Query("INSERT INTO prizes VALUES (?)", {player}); });
  };
  const auto start = [&] {
    auto kept = std::make_unique<KeptRooms>(folder, players, [] { return 1000; });
    kept->NoteLife();
    return kept;
  };
  auto kept = start();
  kept->Write({{"ended", KeptRooms::Entry{}}});
  kept->Write("running", {}).wait_for(longest);
  // The trigger refuses only "one". If "two" is missing as well, it is because it waits behind
  // "one" in the same room.
  change("players.db",
         "CREATE TRIGGER full BEFORE INSERT ON prizes WHEN new.player = 'one'"
         " BEGIN SELECT raise(ABORT, 'full'); END");
  bring(*kept, "refused", "one");
  bring(*kept, "refused", "two");
  const std::future<void> isSafe = kept->Write("refused", {});
  bring(*kept, "running", "three");
  EXPECT_EQ(kept->Write("running", {}).wait_for(longest), std::future_status::ready);
  const auto paid = [&] { return players.First("SELECT group_concat(player) AS paid FROM prizes")["paid"]; };
  EXPECT_EQ(paid(), Json("three"));
  EXPECT_EQ(isSafe.wait_for(std::chrono::seconds(0)), std::future_status::timeout) << "it would bring nothing again";
  // The question fails with a StoreError, and the one who asks gets a plain 0 instead of the
  // exception.
  EXPECT_EQ(kept->Ask<int>([]() -> int { throw StoreError("full"); }).get(), 0) << "the room waits for it";
  change("players.db", "DROP TRIGGER full");
  EXPECT_EQ(isSafe.wait_for(longest), std::future_status::ready);
  // The room "refused" catches up by itself and in its own order, behind "three", which had
  // overtaken it.
  EXPECT_EQ(paid(), Json("three,one,two"));

  // Without its table no room can be written, so the removal of "ended" has to wait too.
  change("rooms.db", "ALTER TABLE rooms RENAME TO refused");
  kept->Write({{"ended", std::nullopt}});
  EXPECT_EQ(kept->Write("running", {}).wait_for(std::chrono::milliseconds(100)), std::future_status::timeout);
  change("rooms.db", "ALTER TABLE refused RENAME TO rooms");
  // Destroying the object must still store the waiting removal, now that the table is back.
  kept.reset();
  EXPECT_FALSE(start()->GoesOn("ended")) << "its players would get their prize twice";
  EXPECT_TRUE(start()->GoesOn("running"));

  // One damage spoils the content of a column and the other its table. Neither may keep KeptRooms
  // from starting; the room just doesn't go on.
  for (const char* const damage : {"UPDATE rooms SET players = '['", "ALTER TABLE rooms DROP COLUMN deaths"}) {
    start()->Write("running", {}).wait_for(longest);
    change("rooms.db", damage);
    EXPECT_FALSE(start()->GoesOn("running")) << damage;
  }
  std::filesystem::remove_all(folder);
}

}  // namespace veloria::server
