/*
 * Plays whole games of Ludo with two, four and six simulated clients at the fixture's room, where
 * each client sees the board from his own corner. In each moment the clients get the room's
 * records one after another, and every piece is compared with them before the client makes his
 * first legal move, which the test hands on to the room. Clients that join in the middle or after
 * the end must arrive at the same places and the same result.
 */
#include "online/core/RejoinRecord.h"
#include "online/ludo/OnlineLudo.h"
#include "tests/online/Fixture.h"
#include "tests/server/TableFixture.h"

namespace veloria {

using namespace rules::ludo;

namespace {

using Records = models::ludo::RoomDynamicData;

// A person with the whole client but its screens, who does the first thing that he may.
struct Person : OnlinePlayer, LudoScreen {
  explicit Person(const std::string& name) : OnlinePlayer(name) {
    OnlinePlayer::room.tables = {{"ClassicLudoRoom", [this](OnlineRoomManager& manager) {
                                    auto made = std::make_unique<OnlineLudo>(manager, *this);
                                    ludo = made.get();
                                    return made;
                                  }}};
  }

  void Begin(const Start& start, Turn) override { people = start.players; }
  // A call without events shows a board set up anew, and only such calls are counted.
  void Show(const Game&, const Events& events, Turn) override { boards += events.empty(); }
  void ChangeTurn(int, Turn) override {}
  void SetNotPlayCounterRemaining(const std::vector<int>&) override {}
  void End(const TableResult& ended, Turn) override { result = ended; }
  void Clear() override {}

  OnlineLudo* ludo = nullptr;
  std::vector<models::RoomOnlinePlayer> people;
  std::optional<TableResult> result;
  int boards = 0;  // that were set up anew
};

class LudoAtServer : public server::TableTest {
 protected:
  LudoAtServer() { Application::Start({.dataFolder = testing::TempDir() + "ludo-at-server"}); }

  RoomMoment NowFor(const Person& person) const {
    RoomMoment now;
    now.roomId = "room";
    now.roomType = "ClassicLudoRoom";
    now.localPlayerId = person.id;
    now.records = RoomRecords(room->GetProperties());
    return now;
  }
  static void Catch(Person& person) {
    while (!person.room.queue.IsEmpty()) person.room.Step();
    person.room.Step();
  }
  // Every piece has come as far on its way as the records say.
  void ExpectSame(const Person& person) const {
    const Game& game = person.ludo->GetGame();
    // The room's own order of the people, by which the records place the pieces. It differs from
    // `person.people`, which begins with the client himself.
    const auto order = Meta().orderedRoomOnlinePlayers;
    for (const models::ludo::PlayerNut& nut : Now<Records>("room_dynamic_data").playersNuts) {
      // Gives the owner's index in either list. He must be in it, since the index is used below
      // without a test.
      const auto seatIn = [&](const auto& players) {
        return static_cast<int>(std::ranges::find(players, nut.ownerId, &models::RoomOnlinePlayer::playerId) -
                                players.begin());
      };
      const int seat = seatIn(person.people);
      const int place = game.table.places[static_cast<std::size_t>(seat)][static_cast<std::size_t>(nut.id)];
      // A place below zero means that the piece isn't on its way yet. Both sides must agree on
      // that before any steps can be counted.
      ASSERT_EQ(place < 0, nut.nutPlacePosition < 0);
      if (place < 0) continue;
      const Board board = game.GetBoard();
      // The same field has different numbers for client and room, so the steps from the owner's
      // start are compared instead. With "a" and "b" in the room's order, a piece of "b" is
      // counted from seat 0 at his own client and from seat 1 in the records.
      ASSERT_EQ(board.CountSteps(game.BoardSeat(seat), place),
                board.CountSteps(game.BoardSeat(seatIn(order)), nut.nutPlacePosition));
    }
  }

  World world;
};

TEST_F(LudoAtServer, PeoplePlayWholeGamesEachAtHisOwnCorner) {
  for (const std::string names : {"ab", "abcd", "abcdef"}) {
    // Four people play as two teams, while two or six play each for himself.
    const bool isFriendly = names.size() == 4;
    const auto type = isFriendly ? models::LudoGameType::Friendly : models::LudoGameType::AllPlayerOpponents;
    Start("ClassicLudoRoom", {.roomCondition = 2, .ludoGameType = type}, names);
    std::vector<std::unique_ptr<Person>> persons;
    for (const char name : names) {
      Person& person = *persons.emplace_back(std::make_unique<Person>(std::string(1, name)));
      person.room.OnCreatedRoom(NowFor(person));
    }
    for (int moment = 0; !persons.front()->result && moment < 20'000; ++moment) {
      Pass(0.1);
      for (auto& person : persons) {
        person->room.OnRoomPropertiesUpdate(NowFor(*person));
        Catch(*person);
        // Uses `ludo` without a null test, so the first update and Catch must have made the table
        // by now.
        ExpectSame(*person);
        if (HasFatalFailure()) return;
        const std::vector<Move> moves = person->ludo->LegalMoves();
        // If Play refuses, nothing may be handed on, because the last recorded call would then be
        // an older one.
        if (moves.empty() || !person->ludo->Play(moves.front())) continue;
        const auto& [function, arguments] = person->calls.calls.back();
        Call(person->id, function, arguments);
      }
      // Comes back at moments 499, 999 and so on, while the game still runs.
      if (moment % 500 != 499 || persons.front()->result) continue;
      // Somebody starts his game anew and comes back to the same table.
      Person back("b");
      back.room.OnJoinedRoom(NowFor(back));
      Catch(back);
      EXPECT_EQ(back.ludo->GetGame().table.places, persons[1]->ludo->GetGame().table.places);
    }
    int winners = 0;
    for (auto& person : persons) {
      ASSERT_TRUE(person->result);
      EXPECT_EQ(person->people.front().playerId, person->id);
      // Show without events may come only once, at the start. A second time would mean that the
      // client had lost the thread and begun again from the records.
      EXPECT_EQ(person->boards, 1) << "all that followed came as an event";
      winners += person->result->hasWon;
      const auto [own, others] = person->result->points;
      EXPECT_EQ(own > others, person->result->hasWon);
      EXPECT_EQ(std::max(own, others), isFriendly ? 2 : 1) << "teams see how many pieces are home";
      // Seat 0 is the client himself, so the winner is 0 only for the one who won. With teams the
      // partner wins as well, so this is left out.
      if (!isFriendly) EXPECT_EQ(person->result->winner == 0, person->result->hasWon);
    }
    // Both partners of the winning team count, otherwise a single person.
    EXPECT_EQ(winners, isFriendly ? 2 : 1);
    // The id of the room that NowFor describes, set before `late` joins the game that is over.
    RejoinRecord::roomId.Set("room");
    Person late("b");
    late.room.OnJoinedRoom(NowFor(late));
    Catch(late);
    EXPECT_TRUE(late.result == persons[1]->result) << "whoever was away at the end";
  }
}

}  // namespace

}  // namespace veloria
