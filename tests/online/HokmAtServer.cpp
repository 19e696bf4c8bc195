/*
 * Plays whole games of Hokm with four and with two simulated clients against a server room without
 * a network. What a client does goes straight into the room, and each change of the room's records
 * is shown to all clients, whose games are compared with it before anybody acts again. On the way
 * one person keeps coming back with a new client, and once all of them lose their links together.
 * Time is moved by hand through SharedTime, so the games run in a child process whose exit code
 * tells whether they went well.
 */
#include "base/SharedTime.h"
#include "online/hokm/OnlineHokm.h"
#include "rules/hokm/ComputerPlayer.h"
#include "server/rooms/Room.h"
#include "tests/online/Fixture.h"

namespace veloria {
namespace {

// Brings what a player says straight to the room's server.
struct DirectCalls : RoomCalls {
  DirectCalls(RevavIzodaroRealTime& service, std::string player, server::Room& room)
      : RoomCalls(service), player(std::move(player)), room(room) {}

  bool Call(const std::string& function, const net::Value::List& arguments) override {
    // Records name their player; there is no connection here that could tell who he is.
    room.Call(player, {.functionName = function, .functionParameters = arguments});
    // The client takes each call as sent, whatever the room made of it.
    return true;
  }

  const std::string player;
  server::Room& room;
};

// A person with the whole client but its screens, who plays as the computer would.
struct Person : HokmScreen {
  Person(const std::string& id, server::Room& seat) : id(id), seat(seat), calls(service, id, seat) {
    // One maker serves both types of room. The room manager gets the table, and `hokm` only points
    // at it, null until it is made.
    const auto maker = [this](OnlineRoomManager& manager) {
      auto made = std::make_unique<OnlineHokm>(manager, *this);
      hokm = made.get();
      return made;
    };
    room.tables = {{"FourPlayerStandardRoom", maker}, {"DuelRoom", maker}};
    core.currentGameModeData.emplace();
  }

  RoomMoment Now(const std::string& type) const {
    RoomMoment now;
    now.roomId = seat.Id();
    now.roomType = type;
    now.localPlayerId = id;
    now.records = RoomRecords(seat.GetProperties());
    return now;
  }
  // Works off the queue first, so that the move is chosen from the newest game. Play reaches the
  // room through `calls` at once, so the next person acts on a room that may have changed already.
  void Act(Random& chance) {
    while (!room.queue.IsEmpty()) room.Step();
    if (hokm && !hokm->LegalMoves().empty()) EXPECT_TRUE(hokm->Play(rules::hokm::AiMove(hokm->GetGame(), 0, chance)));
  }

  void Begin(const Start&, Turn) override {}
  void Show(const rules::hokm::Game&, const rules::hokm::Events&, Turn) override {}
  void End(const TableResult& ended, Turn) override { result = ended; }
  void Clear() override {}

  const std::string id;
  server::Room& seat;
  // The order of these members counts. `core` takes `service` and `screens`, `calls` takes
  // `service`, and `room` takes `core` and `calls`, so each must stand below what it uses.
  RevavIzodaroRealTime service;
  ScreenNotes screens;
  OnlineCoreManager core{service, screens};
  DirectCalls calls;
  OnlineRoomManager room{core, calls};
  OnlineHokm* hokm = nullptr;
  std::optional<TableResult> result;
};

// A room of the server without a network, at which time passes as fast as it is told to.
struct Table : server::Audience {
  Table(std::string type, std::string people) : type(std::move(type)), people(std::move(people)) {
    models::RoomMetaData meta;
    // The parameters have the same names as the members and have been moved from, hence `this->`
    // here and below.
    meta.playersCount = static_cast<int>(this->people.size());
    meta.roomCondition = 2;
    net::RoomOption option{.maxPlayer = 4, .playersTtl = 60, .emptyRoomTtl = 10};
    option.properties = {{{"room_meta_data", models::Serialize(meta)}, {"max_play_time", "5000"}}};
    // Made in the constructor's body, when `hasNews` already has its value, because the room may
    // call Send as soon as it has its audience.
    room.emplace(*this, "room", this->type, option);
    room->Open("a");
  }
  void Send(const std::string&, Action action, const net::Bytes&, net::SendType) override {
    hasNews |= action == Action::RoomPropertiesUpdate;
  }
  void OnRequest(const std::string&, const net::Envelope&) override {}

  // Moves the time on in steps of 100 ms with a tick after each, so 12 seconds take about 120
  // ticks and the room misses no deadline in between by more than a step.
  void Pass(double seconds) {
    for (const auto end = Clock::now() + std::chrono::duration<double>(seconds); Clock::now() < end;) {
      SharedTime::MoveOn(std::chrono::milliseconds(100));
      room->Tick();
    }
  }
  // Until the room's records have changed.
  void Next() {
    // Only changes from here on count. The wait gives up after 1000 passes of 0.1 s.
    hasNews = false;
    for (int i = 0; i < 1000 && !hasNews; ++i) Pass(0.1);
    EXPECT_TRUE(hasNews) << "nothing happened for 100 s";
  }

  const std::string type, people;
  std::optional<server::Room> room;
  bool hasNews = false;
};

void PlayGame(Table& server) {
  std::vector<std::unique_ptr<Person>> persons;
  for (const char letter : server.people) {
    const std::string id(1, letter);
    Person& person = *persons.emplace_back(std::make_unique<Person>(id, *server.room));
    // "a" is in the room since Table opened it, so he alone enters as its creator. The others must
    // join the room before their clients hear of it.
    if (letter != 'a') server.room->Join(id, "");
    letter == 'a' ? person.room.OnCreatedRoom(person.Now(server.type))
                  : person.room.OnJoinedRoom(person.Now(server.type));
  }
  Random chance(3);
  int hands = 0, events = 0;
  while (!persons.front()->result && !testing::Test::HasFailure()) {
    server.Next();
    for (auto& person : persons) person->room.OnRoomPropertiesUpdate(person->Now(server.type));
    const RoomMoment now = persons[0]->Now(server.type);
    const auto& round = now.records.Get<models::RoomRoundData>();
    for (std::size_t seat = 0; persons[0]->hokm && seat < persons.size(); ++seat) {
      const auto& table = persons[seat]->hokm->GetGame().table;
      // Each client keeps his own team at index 0. Team A is therefore at 0 for the even seats and
      // at 1 for the odd ones.
      EXPECT_EQ(table.tricks[seat % 2], round.teamASetScore);
      if (table.phase == rules::hokm::Phase::Trump) {
        EXPECT_EQ(table.points[seat % 2], round.teamARoundScore);
        // Adds one for the first client only, or each moment would count once for everybody at the
        // table.
        hands += seat == 0;
      }
      if (table.phase != rules::hokm::Phase::Remove) {
        // A client counts turns from his own seat, so his seat is added to get back to the room's
        // order. With four people, turn 3 as seen by "b" in seat 1 is (3 + 1) % 4 = 0, which is
        // "a".
        const std::size_t turn = (static_cast<std::size_t>(table.turn) + seat) % persons.size();
        EXPECT_EQ(round.nextPlayerId, persons[turn]->id);
      }
    }
    const bool isPlayed = now.records.Get<models::RoomMetaData>().roomState == models::RoomState::Started;
    // `events` grows only while the game is played, since `++` is not reached otherwise. "b" comes
    // back at 9, 18, 27 and so on.
    if (isPlayed && ++events % 9 == 0) {
      // Somebody starts his game anew and comes back to the same table.
      Person back("b", *server.room);
      back.room.OnJoinedRoom(back.Now(server.type));
      EXPECT_EQ(back.hokm->GetGame(), persons[1]->hokm->GetGame());
    }
    // Asks for `isPlayed` again, because `events` stands still while the game isn't played and
    // could otherwise be 15 more than once.
    if (isPlayed && events == 15) {
      // All lose their links at once. The table waits for them and goes on meanwhile.
      for (auto& person : persons) server.room->Drop(person->id);
      server.Pass(12);
      for (auto& person : persons) {
        EXPECT_TRUE(server.room->Return(person->id));
        person->room.OnLocalPlayerStateChanged(person->Now(server.type), net::PlayerState::Connected);
      }
    }
    for (auto& person : persons) person->Act(chance);
  }
  // Makes sure that the comparisons at the choice of trump and the loss of all links really took
  // place.
  EXPECT_GE(hands, 1);
  EXPECT_GE(events, 15);
  for (auto& person : persons) {
    ASSERT_TRUE(person->result);
    // Two points win, as `roomCondition` says in Table.
    EXPECT_EQ(person->result->hasWon, person->result->points[0] >= 2);
    EXPECT_THAT(person->screens.Take(), testing::Each(testing::Not(testing::HasSubstr("left"))));
  }
}

// In a process of its own, since its time is another one.
[[noreturn]] void PlayGames() {
  const std::string folder = testing::TempDir() + "hokm-at-server-" + NewRandomId();
  std::filesystem::create_directories(folder);
  Application::Start({.dataFolder = folder});
  SharedTime::Join(folder + "/time");
  World world;
  for (const auto& [type, people] : {std::pair{"FourPlayerStandardRoom", "abcd"}, std::pair{"DuelRoom", "ab"}}) {
    Table server(type, people);
    PlayGame(server);
  }
  Preferences::Save();
  std::filesystem::remove_all(folder);
  // Ends the process without running destructors or exit handlers, so the preferences and the
  // folder are seen to before. Failures in this process don't count in the parent, which learns of
  // them by the exit code.
  std::_Exit(testing::Test::HasFailure() ? 1 : 0);
}

TEST(HokmAtServer, PeoplePlayWholeGamesAndAgreeWithTheServer) {
  // In this style the child starts the test program afresh and runs this test alone, instead of
  // going on from a copy of a process that may have threads.
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  EXPECT_EXIT(PlayGames(), testing::ExitedWithCode(0), "");
}

}  // namespace
}  // namespace veloria
