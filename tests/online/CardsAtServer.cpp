/*
 * Plays whole games of Shelem and Four Stones between simulated clients and the fixture's room,
 * and compares each client's game with the room's records. In each moment time passes, then one
 * client after another gets the current records, works off its queue and may move as the computer
 * would. Its calls are only written down, so the test hands each move on to the room itself. From
 * time to time a second client for "b" joins in the middle and must arrive at the same game, and
 * one that joins after the end must get the same result.
 */
#include "online/core/RejoinRecord.h"
#include "online/fourstones/OnlineFourStones.h"
#include "online/shelem/OnlineShelem.h"
#include "rules/fourstones/ComputerPlayer.h"
#include "rules/shelem/ComputerPlayer.h"
#include "tests/online/Fixture.h"
#include "tests/server/TableFixture.h"

namespace veloria {
namespace {

// A person with the whole client but its screens, who plays as the computer would. The game is the one that his table
// has shown, made up of its events alone.
template <typename Table, typename Screen, typename Game, typename Events>
struct Person : OnlinePlayer, Screen {
  Person(const std::string& name, const char* type) : OnlinePlayer(name) {
    OnlinePlayer::room.tables = {{type, [this](OnlineRoomManager& manager) {
                                    // The caller owns the table, and only a bare pointer stays
                                    // here, null until the room makes one. The lambda holds
                                    // `this`, so a person must stay at one address, which is why
                                    // PlayGame keeps them behind unique pointers.
                                    auto made = std::make_unique<Table>(manager, *this);
                                    table = made.get();
                                    return made;
                                  }}};
  }

  void Begin(const typename Screen::Start& start, typename Screen::Turn) override { people = start.players; }
  void Show(const Game& game, const Events& events, typename Screen::Turn) override {
    shown = game;
    // Keeps only the place of the event's type in its variant. That is enough to compare what
    // people saw, and to count a kind through the index of an event made for the purpose.
    for (const auto& event : events) kinds.push_back(event.index());
  }
  void End(const TableResult& ended, typename Screen::Turn) override { result = ended; }
  void Clear() override {}

  Table* table = nullptr;
  std::vector<models::RoomOnlinePlayer> people;
  Game shown;
  std::vector<std::size_t> kinds;  // of the events, as they came
  std::optional<TableResult> result;
};
using ShelemPerson = Person<OnlineShelem, ShelemScreen, rules::shelem::Game, rules::shelem::Events>;
using StonesPerson = Person<OnlineFourStones, FourStonesScreen, rules::fourstones::Game, rules::fourstones::Events>;

class CardsAtServer : public server::TableTest {
 protected:
  CardsAtServer() { Application::Start({.dataFolder = testing::TempDir() + "cards-at-server"}); }

  // Everybody gets the same records, as they stand at the time of the call. Only `localPlayerId`
  // tells one client's moment from another's.
  RoomMoment NowFor(const std::string& person, const char* type) const {
    RoomMoment now;
    now.roomId = "room";
    now.roomType = type;
    now.localPlayerId = person;
    now.records = RoomRecords(room->GetProperties());
    return now;
  }
  // Asks anew before each step, so that whatever a step adds to the queue is worked off too. One
  // more step follows with the queue empty.
  template <typename Someone>
  static void Catch(Someone& person) {
    while (!person.room.queue.IsEmpty()) person.room.Step();
    person.room.Step();
  }

  // Lets these people play a game to its end, and some come back in its middle. `check` looks at each whenever the room
  // has changed.
  template <typename Someone>
  std::vector<std::unique_ptr<Someone>> PlayGame(const char* type, const models::RoomMetaData& meta,
                                                 const std::string& names, auto check) {
    // Each letter of `names` is the whole id of one person, so "abcd" seats four.
    Start(type, meta, names);
    std::vector<std::unique_ptr<Someone>> persons;
    for (const char name : names) {
      Someone& person = *persons.emplace_back(std::make_unique<Someone>(std::string(1, name), type));
      person.room.OnCreatedRoom(NowFor(person.id, type));
    }
    Random chance(5);
    // The limit ends a game that has got stuck. The missing result then fails the test below.
    for (int moment = 0; !persons.front()->result && moment < 30'000; ++moment) {
      Pass(0.1);
      for (auto& person : persons) {
        person->room.OnRoomPropertiesUpdate(NowFor(person->id, type));
        Catch(*person);
        check(*person);
        // An ASSERT in `check` leaves only that lambda, so its failure has to be asked for here. A
        // person without a table or without a legal move just waits.
        if (HasFatalFailure() || !person->table || person->table->LegalMoves().empty()) continue;
        EXPECT_TRUE(person->table->Play(AiMove(person->table->GetGame(), 0, chance)));
        // Play has just added the move as the last of the recorded calls. Without handing it on,
        // the room would never hear of it.
        const auto& [function, arguments] = person->calls.calls.back();
        Call(person->id, function, arguments);
      }
      if (HasFatalFailure()) break;
      // Somebody comes back at moments 399, 799, 1199 and so on, unless the game is over.
      if (moment % 400 != 399 || persons.front()->result) continue;
      persons[1]->room.OnRoomPropertiesUpdate(NowFor("b", type));  // what the others did after his turn to look
      Someone back("b", type);
      back.room.OnJoinedRoom(NowFor(back.id, type));
      Catch(back);
      // `back` knows the records of a single moment, while persons[1], who is "b" too, has
      // followed the game from its start. Both ways must lead to the same game.
      EXPECT_EQ(back.table->GetGame(), persons[1]->table->GetGame())
          << ToString(back.table->GetGame()) << ToString(persons[1]->table->GetGame());
      EXPECT_TRUE(back.calls.Has("OnPlayerSynced"));
    }
    for (auto& person : persons) {
      EXPECT_TRUE(person->result);
      // Each client lists the people from himself on, so he is the first in his own list.
      EXPECT_EQ(person->people.front().playerId, person->id);
      EXPECT_EQ(person->kinds.size(), persons.front()->kinds.size()) << "all see the same";
    }
    // The same id that NowFor gives, set before `late` joins the finished game.
    RejoinRecord::roomId.Set("room");
    Someone late("b", type);
    late.room.OnJoinedRoom(NowFor(late.id, type));
    Catch(late);
    EXPECT_TRUE(late.result == persons[1]->result) << "whoever was away at the end";
    return persons;
  }

  World world;
};

TEST_F(CardsAtServer, FourPeoplePlayShelemAndAgreeWithTheServer) {
  const auto check = [this](ShelemPerson& person) {
    const models::RoomRoundData round = Round();
    // Scores and turn are compared only while both the room and the client are at playing cards,
    // since either may be a phase ahead of the other.
    if (!person.table || round.shelemData->gameState != models::ShelemGameState::PlayCards) return;
    // The index at which this client keeps team A. Each client puts his own team at 0, so "a" and
    // "c" find team A at 0, and "b" and "d" find it at 1.
    const std::size_t own = person.id == "a" || person.id == "c" ? 0 : 1;
    const rules::shelem::Table& table = person.table->GetGame().table;
    if (table.phase != rules::shelem::Phase::PlayCard) return;
    ASSERT_EQ(table.roundScores[own], round.teamARoundScore);
    ASSERT_EQ(table.totalScores[own], round.shelemData->teamATotalScore);
    // `turn` counts seats as this client sees them, so it has to go through his own list of people
    // to give an id that the records know.
    ASSERT_EQ(person.people[static_cast<std::size_t>(table.turn)].playerId, round.nextPlayerId);
  };
  const auto persons =
      PlayGame<ShelemPerson>("ShelemStandardRoom", {.roomCondition = 300, .haveYasaInShelem = true}, "abcd", check);
  // PlayGame reports a missing result as a failure, so this return also keeps the lines below from
  // reading an empty optional.
  if (HasFailure()) return;
  const models::ShelemData totals = *Round().shelemData;
  // Own points come first, so the same totals stand the other way round for "b".
  EXPECT_EQ(persons[0]->result->points, (std::array{totals.teamATotalScore, totals.teamBTotalScore}));
  EXPECT_EQ(persons[1]->result->points, (std::array{totals.teamBTotalScore, totals.teamATotalScore}));
  EXPECT_EQ(persons[0]->result->hasWon, persons[2]->result->hasWon);
}

TEST_F(CardsAtServer, TwoAndFourPeoplePlayFourStonesAndAgreeWithTheServer) {
  using namespace rules::fourstones;
  for (const std::string names : {"ab", "abcd"}) {
    const auto check = [this](StonesPerson& person) {
      if (!person.table || Meta().roomState != models::RoomState::Started) return;
      const models::RoomRoundData round = Round();
      const Game& game = person.table->GetGame();
      ASSERT_EQ(game.table.round, round.round);
      ASSERT_EQ(game.table.cards.size(), round.fourStoneData->tableCards.size());
      ASSERT_EQ(person.people[static_cast<std::size_t>(game.table.turn)].playerId, round.nextPlayerId);
    };
    const auto persons = PlayGame<StonesPerson>("FourStoneRoom", {.roomCondition = 2}, names, check);
    if (HasFailure()) return;
    EXPECT_EQ(persons[0]->result->points[0], Round().teamARoundScore);
    EXPECT_EQ(persons[1]->result->points[0], Round().teamBRoundScore);
    const auto count = [&](std::size_t kind) { return std::ranges::count(persons[0]->kinds, kind); };
    // Two rounds of 48 cards, with four cards a person in each set: two people need 2 * 12 / 2 =
    // 12 sets of 8 cards, four people need 6 sets of 16. Both make the 96 cards counted below.
    const int sets = 2 * 12 / static_cast<int>(names.size());
    EXPECT_EQ(count(rules::fourstones::Event(SetStarted{}).index()), sets);
    EXPECT_EQ(count(rules::fourstones::Event(CardPlayed{}).index()), 2 * 48);
    EXPECT_EQ(count(rules::fourstones::Event(RoundEnded{}).index()), 2);
  }
}

}  // namespace
}  // namespace veloria
