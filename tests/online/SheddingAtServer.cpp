/*
 * Lets six clients play whole games of two shedding card games at the server's table. In each
 * round the server's time goes on, and each person in turn takes over the current records, works
 * off his queue and sends a legal move back to the server, if he has one. From time to time a new
 * client joins the running game and has to arrive at the same state as the one that was there
 * before. At the end all must agree on the winner, also a client that comes too late to see him
 * win.
 */
#include "online/core/RejoinRecord.h"
#include "online/shedding/OnlineShedding.h"
#include "tests/online/Fixture.h"
#include "tests/server/TableFixture.h"

namespace veloria {
namespace {

namespace devils = rules::sevendevils;
namespace uno = rules::uno;

// A person with the whole client but its screens, who does anything that he may.
template <typename Game>
struct Person : OnlinePlayer, SheddingScreen<Game> {
  using Table = OnlineShedding<Game>;
  using Screen = SheddingScreen<Game>;

  Person(const std::string& name, const std::string& roomType) : OnlinePlayer(name) {
    // The room calls this when it needs a table for roomType. Ownership goes to the room with the
    // returned pointer; table merely looks on and is good for as long as the room keeps what it
    // was given.
    OnlinePlayer::room.tables = {{roomType, [this](OnlineRoomManager& manager) {
                                    auto made = std::make_unique<Table>(manager, *this);
                                    table = made.get();
                                    return made;
                                  }}};
  }
  // The table shows itself on this very object, so the room is disposed of while the screen is
  // still whole; the base classes are destroyed after this body.
  ~Person() override { OnlinePlayer::room.Dispose(false); }

  void Begin(const typename Screen::Start& start, typename Screen::Turn) override { people = start.players; }
  void Show(const Game&, const typename Table::Events& events, typename Screen::Turn) override {
    // A Show without events counts as a table set up from the records at one stroke. Whoever
    // follows the game from its start should get none.
    restored += events.empty();
    for (const auto& event : events) {
      played += std::holds_alternative<rules::shedding::CardPlayed<typename Game::Cards::value_type>>(event);
    }
  }
  void End(const TableResult& ended, typename Screen::Turn) override { result = ended; }
  void Clear() override {}
  // Works the queue down to nothing and then takes one step more, so there is at least one step
  // even if nothing was waiting.
  void Catch() {
    while (!this->room.queue.IsEmpty()) this->room.Step();
    this->room.Step();
  }

  Table* table = nullptr;
  std::vector<models::RoomOnlinePlayer> people;
  std::optional<TableResult> result;
  int restored = 0;  // times that the table was set up anew
  int played = 0;
};

class SheddingAtServer : public server::TableTest {
 protected:
  SheddingAtServer() { Application::Start({.dataFolder = testing::TempDir() + "shedding-at-server"}); }

  // Reads the server's properties at the moment of the call, so it has to be asked anew for each
  // update.
  RoomMoment NowFor(const std::string& player, const std::string& type) const {
    RoomMoment now;
    now.roomId = "room";
    now.roomType = type;
    now.localPlayerId = player;
    now.records = RoomRecords(room->GetProperties());
    return now;
  }

  World world;

  // Six people play a game to its end, each with his own client.
  template <typename Game>
  void PlayWholeGame(const std::string& type) {
    Start(type, {}, "abcdef");
    std::vector<std::unique_ptr<Person<Game>>> persons;
    for (const char name : std::string("abcdef")) {
      persons.push_back(std::make_unique<Person<Game>>(std::string(1, name), type));
      persons.back()->room.OnCreatedRoom(NowFor(persons.back()->id, type));
    }
    // Ends with the first person's result, or after 20,000 rounds of 0.1 seconds, in which case
    // the missing result fails below. The others still get their update in the round in which the
    // first one sees the end.
    for (int moment = 0; !persons.front()->result && moment < 20'000; ++moment) {
      Pass(0.1);
      for (auto& person : persons) {
        person->room.OnRoomPropertiesUpdate(NowFor(person->id, type));
        person->Catch();
        const auto moves = person->table->LegalMoves();
        if (moves.empty()) continue;
        // The number of the round picks the move, which varies the play without chance: in round
        // 16 with 7 legal moves it is number 2.
        EXPECT_TRUE(person->table->Play(moves[static_cast<std::size_t>(moment) % moves.size()]));
        // Play leaves its request as the last of the recorded calls. Handing it to the server here
        // is what changes the records for everybody.
        const auto& [function, arguments] = person->calls.calls.back();
        Call(person->id, function, arguments);
      }
      if (moment % 200 != 199 || persons.front()->result) continue;
      // Somebody starts his game anew and comes back to the same table.
      persons[1]->room.OnRoomPropertiesUpdate(NowFor("b", type));
      // Those after b may have played since his update in this round. Without a second one he
      // would lag behind the newcomer, and the comparison would fail with nothing wrong.
      persons[1]->Catch();
      Person<Game> back("b", type);
      back.room.OnJoinedRoom(NowFor("b", type));
      back.Catch();
      EXPECT_EQ(back.table->GetGame().hands, persons[1]->table->GetGame().hands);
      EXPECT_EQ(back.table->GetGame().table, persons[1]->table->GetGame().table);
      EXPECT_EQ(back.restored, 1);
    }
    int winners = 0;
    for (auto& person : persons) {
      ASSERT_TRUE(person->result);
      EXPECT_EQ(person->people.front().playerId, person->id);
      EXPECT_EQ(person->restored, 0) << "all came as events";
      EXPECT_EQ(person->played, persons.front()->played);
      // Each client has himself at the front of his list, so the same winner can have a different
      // index for each. That is why ids are compared.
      EXPECT_EQ(person->people[static_cast<std::size_t>(*person->result->winner)].playerId,
                persons.front()->people[static_cast<std::size_t>(*persons.front()->result->winner)].playerId);
      winners += person->result->hasWon;
    }
    EXPECT_EQ(winners, 1);
    // The same id as NowFor gives, so late is b coming back to a room that his device has noted.
    RejoinRecord::roomId.Set("room");
    Person<Game> late("b", type);
    late.room.OnJoinedRoom(NowFor("b", type));
    late.Catch();
    EXPECT_TRUE(late.result == persons[1]->result) << "whoever was away at the end";
  }
};

TEST_F(SheddingAtServer, SixPeoplePlayWholeGames) {
  // All six games run in one fixture, so Start also has to work after a finished game.
  for (int game = 0; game < 3; ++game) {
    PlayWholeGame<devils::Game>("SevenDevilsRoom");
    PlayWholeGame<uno::Game>("UNORoom");
  }
}

}  // namespace
}  // namespace veloria
