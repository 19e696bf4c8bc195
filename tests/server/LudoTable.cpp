/*
 * Plays Ludo at a table whose clock, dice and lots the tests control, and reads the board from the
 * events that the table sends or from its present state. The first test follows single rolls and
 * moves, the second plays whole games and compares each board with the one before, and the third
 * lets a player miss turns until a bot plays for them. Calls go in under a player's id, and Pass
 * then lets time run so that the table can go on.
 */
#include "games/ludo/rules/Board.h"
#include "models/room/Ludo.h"
#include "tests/server/TableFixture.h"

using namespace veloria;
using namespace veloria::server;

namespace {

class LudoTableTest : public TableTest {
 protected:
  // Gives nothing if the event doesn't carry a board, so callers check it first unless they know
  // what comes next.
  static std::optional<models::ludo::RoomDynamicData> BoardOf(const Event& event) {
    return event.Get<models::ludo::RoomDynamicData>("room_dynamic_data");
  }
  models::ludo::RoomDynamicData Board() const { return Now<models::ludo::RoomDynamicData>("room_dynamic_data"); }
  void PutDice(std::vector<int> dice) {
    // The function keeps its own copy of the list and its place in it. With at, one roll more than
    // planned throws instead of reading past the end.
    services.chance.dice = [dice, next = std::size_t{0}](int) mutable { return dice.at(next++); };
  }
};

TEST_F(LudoTableTest, ARollAMoveAndATurnComeOneByOne) {
  PutDice({6, 5, 3});
  services.chance.lot = [](int) { return 0; };
  Start("ClassicLudoRoom", {.roomCondition = 1}, "ab");
  const auto move = [&](const char* function, const std::string& record) {
    Call("a", function, {record});
    Pass(5);
  };
  Call("b", "OnRollDice", {"b"});  // player b tries to roll the die, but it isn't their turn
  Call("a", "OnRollDice", {"a"});
  auto board = *BoardOf(Next());
  EXPECT_EQ(board.dice->value, 6);
  EXPECT_FALSE(board.dice->isWaitingForRoll);
  EXPECT_EQ(board.turnTimeCounter, 0);
  Call("a", "OnEnterNut", {models::ToString(models::ludo::PlayerNut{.id = 0, .ownerId = "a"})});
  board = *BoardOf(Next());
  EXPECT_EQ(board.playersNuts[0].nutPlacePosition, 0);
  EXPECT_EQ(board.dice->value, 6);
  // Player a has rolled a six and may roll again, but tries it too early: their screen can't show yet that they may.
  // The server ignores this attempt.
  Call("a", "OnRollDice", {"a"});
  board = *BoardOf(Next());
  EXPECT_EQ(board.nextPlayerId, "a");
  EXPECT_TRUE(board.dice->isWaitingForRoll);

  Call("a", "OnRollDice", {"a"});
  Pass(5);
  // The 5 takes the piece from place 0 to place 5. It isn't a six, so the turn goes to b.
  move("OnMoveNut", models::ToString(models::ludo::MoveNut{.nutId = 0}));
  EXPECT_EQ(Board().playersNuts[0].nutPlacePosition, 5);
  EXPECT_EQ(Board().nextPlayerId, "b");
  // The 3 can't bring out a first piece, so the turn returns to a without a move by b. This was
  // the third roll, which both counters show.
  Call("b", "OnRollDice", {"b"});
  Pass(5);
  EXPECT_EQ(Board().nextPlayerId, "a");
  EXPECT_EQ(Board().turnTimeCounter, 3);
  EXPECT_EQ(Board().dice->rollCounter, 3);
  EXPECT_TRUE(room->Snapshot("a").players->at("b").properties->contains("player_message_data"));
}

TEST_F(LudoTableTest, WholeGamesBringPiecesHome) {
  for (const std::string people : {"ab", "abcd", "abcdef"}) {
    const bool isFriendly = people.size() == 4;
    Event event = StartAlone("ClassicLudoRoom",
                             {.roomCondition = 2,
                              .abnormalDicePercent = 40,
                              .ludoGameType = isFriendly ? models::LudoGameType::Friendly : models::LudoGameType::None},
                             people);
    auto last = *BoardOf(event);
    while (!IsEnd(event)) {
      event = Next();
      // Events without a board are skipped, so last stays the latest board that was really sent.
      if (!BoardOf(event)) continue;
      const auto board = *BoardOf(event);
      const bool isMoved = !(board.playersNuts == last.playersNuts);
      // Checks what players' devices rely on: the server reports a move together with the roll that it belongs to, and
      // each roll is a new turn.
      if (isMoved) {
        EXPECT_EQ(board.dice, last.dice);
        EXPECT_EQ(board.turnTimeCounter, last.turnTimeCounter);
      }
      // A jump by two would mean that a roll was never shown to the players.
      EXPECT_LE(board.dice->rollCounter, last.dice->rollCounter + 1);
      last = board;
    }
    // Four people play as friends in teams, so a team wins and no single player is named. With two
    // or six it is the other way round.
    EXPECT_EQ(last.winnerPlayerId.empty(), isFriendly);
    EXPECT_EQ(last.winnerTeamType != models::TeamType::None, isFriendly);
  }
}

TEST_F(LudoTableTest, TurnsAreMissedInARowAndCostNobodyTheirSeat) {
  PutDice(std::vector<int>(100, 6));
  services.chance.lot = [](int) { return 0; };
  Start("ClassicLudoRoom", {.roomCondition = 1, .notPlayCounter = 2}, "ab");
  const auto lights = [&] { return Board().notPlayCounterRemaining.at("a"); };
  while (lights() == 2) Pass(1);
  Pass(5);
  Call("a", "OnRollDice", {"a"});
  Pass(2);
  EXPECT_EQ(lights(), 1) << "the die alone may roll by itself";
  Call("a", "OnMoveNut", {models::ToString(models::ludo::MoveNut{.nutId = 0})});
  // A move by the player's own hand fills the count up again, so only misses in a row add up.
  EXPECT_EQ(lights(), 2);

  const auto isAway = [&] {
    return Now<models::RoomPlayersData>("room_players_data").onlinePlayers[0].playerType ==
           models::OnlinePlayerType::Bot;
  };
  while (!isAway()) Pass(1);
  EXPECT_EQ(lights(), 0);
  EXPECT_TRUE(room->HasSeat("a"));
  // Joining again takes the seat back from the bot, and the count returns to 2 after a while.
  room->Join("a", "");
  EXPECT_FALSE(isAway());
  Pass(5);
  EXPECT_EQ(lights(), 2);
}

}  // namespace
