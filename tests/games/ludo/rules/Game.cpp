/*
 * Checks the rules of Ludo on `Game` and `Board` alone, without a scene. Whole games are played by
 * computer players while the events are replayed on a separate copy of the places; the other tests
 * put pieces on chosen fields with `Start` and apply single rolls and moves. With four seats,
 * fields 0 to 39 form the ring and 40 to 55 are the houses, four for each seat in turn. Negative
 * places are in the yard, where piece 0 belongs on -1 and piece 3 on -4.
 */
#include "games/ludo/rules/Game.h"

#include <bitset>

#include "base/Error.h"
#include "games/ludo/rules/ComputerPlayer.h"
#include "tests/games/rules/Fixture.h"

namespace veloria::rules::ludo {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Lets computer players play a game of Ludo to its end, and checks that each piece is where its moves have led it.
void PlayOut(Game& game, Random& random) {
  // This copy changes only through events, so a move that is missing from the events or reported
  // wrongly shows up as a difference from the game's own places.
  auto places = game.table.places;
  while (game.table.phase != Phase::Over) {
    const Events events = game.Apply(game.table.turn, AiMove(game, game.table.turn, random));
    for (const NutMoved& moved : Of<NutMoved>(events)) {
      ASSERT_EQ(places[moved.seat][moved.nut], moved.from);
      places[moved.seat][moved.nut] = moved.to;
    }
    for (const NutKicked& kicked : Of<NutKicked>(events)) {
      ASSERT_EQ(places[kicked.seat][kicked.nut], kicked.from);
      places[kicked.seat][kicked.nut] = -(kicked.nut + 1);
    }
    ASSERT_EQ(game.table.places, places);

    // The last house field of seat 5 in a game of six is 83, so 84 bits cover the largest board.
    // Yard places are negative and must be skipped before they are used as an index.
    std::bitset<84> taken;
    for (const auto& nuts : places) {
      for (int place : nuts) {
        if (place < 0) continue;
        ASSERT_FALSE(taken[place]) << "two pieces on one place\n" << ToString(game);
        taken.set(place);
      }
    }

    for (const GameOver& over : Of<GameOver>(events)) {
      // A team needs `winCondition` pieces at home, counted over both partners. A single player
      // needs all the pieces they play with.
      const bool teams = game.settings.isFriendly;
      ASSERT_EQ(game.WinNutCount(over.side, teams), teams ? game.settings.winCondition : game.NutCount());
    }
  }
}

TEST(LudoGame, TenThousandGamesKeepTheRules) {
  Random random(1);
  // A failed assertion only leaves `PlayOut`, so the loop itself has to stop at the first failure.
  for (int i = 0; i < 10'000 && !testing::Test::HasFatalFailure(); ++i) {
    const bool isFriendly = i % 4 == 0;
    // The remainders mix the settings. Game 7, for example, has no teams, 2 + 7 % 5 = 4 seats, 1 +
    // 7 % 4 = 4 pieces to bring home, is offline and begins with seat 3.
    const int seats = isFriendly ? 4 : 2 + i % 5;
    Game game(
        {.seats = seats, .winCondition = 1 + i % (isFriendly ? 8 : 4), .isFriendly = isFriendly, .online = i % 3 == 0},
        i % seats);
    PlayOut(game, random);
  }
}

TEST(LudoGame, PlaysOnFromACopyAsItWouldHave) {
  Random random(5);
  Game game;
  // Stops only between a roll and its move, so the copy must also carry the roll that is still to
  // be used.
  for (int moves = 0; moves < 100 || game.table.phase != Phase::Move; ++moves) {
    game.Apply(game.table.turn, AiMove(game, game.table.turn, random));
  }
  ExpectSameFromACopy(game, random, PlayOut);
}

// Begins a game of Ludo with some pieces already on the board. `places` lists for each seat the fields of its first
// pieces.
Game Start(Settings settings, int turn, const std::vector<std::vector<int>>& places) {
  Game game(settings, turn);
  for (std::size_t seat = 0; seat < places.size(); ++seat) {
    // Pieces that aren't listed keep the places of a new game. The fields are written without any
    // check by the rules, and a list must not be longer than a seat's pieces.
    std::ranges::copy(places[seat], game.table.places[seat].begin());
  }
  return game;
}

TEST(LudoGame, InARoomTheComputerPlaysForItsPosition) {
  const Settings all{.online = true}, friendly{.isFriendly = true, .online = true};
  const struct {
    const char* why;
    Settings settings;
    std::vector<std::vector<int>> places;
    // `nut` is the piece that the computer should choose. In the second case both pieces can hit
    // with a 3: the victim on 28 has come 18 fields from its entry at 10, the one on 18 has come
    // 38 from its entry at 20, so piece 1 must move.
    int dice, nut;
  } cases[] = {
      {"sends a piece back", all, {{5, 8, 15}, {18}}, 3, 2},
      {"the one that has come further", all, {{25, 15}, {28}, {18}}, 3, 1},
      {"flees", all, {{32, 22}, {20}}, 5, 1},
      {"stays behind others", all, {{22, 12}, {25}}, 4, 1},
      {"is safe in its house", all, {{37, 20}, {35}}, 5, 0},
      {"lets another piece out", all, {{5, -2}}, 6, 1},
      {"guards its partner", friendly, {{5, 15}, {18}, {20}}, 3, 1},
  };
  for (const auto& c : cases) {
    Game game = Start(c.settings, 0, c.places);
    game.Apply(0, Roll{c.dice});
    EXPECT_EQ(ChooseNut(game), c.nut) << c.why;
  }
}

TEST(LudoGame, FindsThePiecesThatMayMove) {
  const Settings all, friendly{.isFriendly = true}, two{.seats = 2}, online{.seats = 2, .online = true},
      six{.seats = 6};
  const struct {
    const char* why;
    Settings settings;
    int turn;
    std::vector<std::vector<int>> places;
    int dice;
    std::vector<int> nuts;
    int target = 0;  // the field that the player's first piece would reach with this roll
  } cases[] = {
      {"a six lets all out", all, 1, {}, 6, {0, 1, 2, 3}, 10},
      {"nothing else does", all, 1, {}, 5, {}},
      {"not onto an own piece", all, 1, {{}, {10}}, 6, {0}, 16},
      {"but onto another's", all, 1, {{10}}, 6, {0, 1, 2, 3}, 10},
      {"from the end place into the last house", all, 0, {{39}}, 4, {0}, 43},
      {"not beyond", all, 0, {{39}}, 5, {}},
      {"one place before it: five", all, 1, {{}, {8}}, 5, {0}, 47},
      {"not six", all, 1, {{}, {8, 10}}, 6, {1}, 16},
      {"in the safe house one step", all, 2, {{}, {}, {50}}, 1, {0}, 51},
      {"not two", all, 2, {{}, {}, {50}}, 2, {}},
      {"seat 1 goes on from 39 to 0", all, 1, {{}, {39}}, 1, {0}, 0},
      {"nobody is hit on his own entry", all, 0, {{8}, {10}}, 2, {}},
      {"but on another's", all, 0, {{18}, {20}}, 2, {0}, 20},
      {"a partner is spared", friendly, 0, {{18}, {}, {21}}, 3, {}},
      {"not by his partner's entry move", friendly, 0, {{}, {}, {0}}, 6, {}, 6},
      {"without teams he is not", all, 0, {{18}, {}, {21}}, 3, {0}, 21},
      {"two at home are neighbours", two, 1, {}, 6, {0, 1, 2, 3}, 10},
      {"two in a room sit opposite", online, 1, {}, 6, {0, 1, 2, 3}, 20},
      {"and so do their houses", online, 1, {{}, {19}}, 1, {0}, 48},
      {"six have a longer ring", six, 5, {{}, {}, {}, {}, {}, {49}}, 4, {0}, 83},
  };
  for (const auto& c : cases) {
    Game game = Start(c.settings, c.turn, c.places);
    EXPECT_EQ(game.GetAllPossibilities(c.dice), c.nuts) << c.why;
    if (!c.nuts.empty()) {
      // The target belongs to the first piece that may move, which needn't be piece 0: with pieces
      // on 8 and 10 and a six, it is piece 1, which goes from 10 to 16. A seat 1 piece on 8 needs
      // one step to its end place 9 and four more to 47, so a five is its limit. Cases without a
      // movable piece aren't compared.
      EXPECT_EQ(game.GetCurrentNutPossibility(c.turn, c.nuts[0], c.dice), c.target) << c.why;
    }
  }
}

TEST(LudoGame, ARollIsMovedOnceAndASixRollsAgain) {
  Game game = Start({}, 0, {{5}, {11}});
  game.Apply(0, Roll{6});
  // The refused roll must leave the game as it was, because the move for the first six still
  // follows.
  EXPECT_THROW(game.Apply(0, Roll{6}), Error);
  const Events hit = game.Apply(0, MoveNut{0});
  EXPECT_EQ(Of<NutKicked>(hit).at(0).seat, 1);
  EXPECT_EQ(game.table.places[1][0], -1);
  // The six keeps the turn at seat 0, but a new roll has to come before the next move.
  EXPECT_THROW(game.Apply(0, MoveNut{0}), Error);

  game.Apply(0, Roll{5});
  game.Apply(0, MoveNut{0});
  EXPECT_EQ(game.table.turn, 1);
  EXPECT_EQ(Of<NoMoves>(game.Apply(1, Roll{5})).size(), 1u);
  EXPECT_EQ(game.table.turn, 2);

  // The player rolls a six but can't move: one piece would go beyond the end of its way, and another one can't enter
  // the board, because a piece of the partner stands on the first field.
  game = Start({.winCondition = 2, .isFriendly = true}, 0, {{38}, {}, {0}});
  EXPECT_EQ(Of<NoMoves>(game.Apply(0, Roll{6})).size(), 1u);
  EXPECT_EQ(game.table.turn, 0);
}

TEST(LudoGame, ATeamWinsByTheNumberItBroughtHome) {
  Game game = Start({.winCondition = 3, .isFriendly = true}, 1, {{}, {9, 44}, {}, {52}});
  // From the end place 9 a 2 leads to 45. With the pieces on 44 and 52, seats 1 and 3 then have
  // their three at home.
  game.Apply(1, Roll{2});
  EXPECT_EQ(Of<GameOver>(game.Apply(1, MoveNut{0})).at(0).side, 1);
  EXPECT_THAT(game.LegalMoves(2), IsEmpty());
  EXPECT_THROW(Game({.seats = 6, .isFriendly = true}), Error);
}

TEST(LudoBoard, IsNumberedFromEverySeat) {
  const Board board;
  EXPECT_EQ(board.GetNutPlacesCount(), 56);
  EXPECT_EQ(board.GetPlayerEndPosition(0), 39);
  EXPECT_EQ(board.GetPlayerEndPosition(1), 9);
  // Seat 3 enters at 30, so its ring runs from 30 to 39 and on from 0 to 29. Its own house, 52 to
  // 55, follows, and then those of seats 0, 1 and 2.
  const std::vector<int> seen = board.GenerateAllPositions(3);
  const auto at = [&](int index) { return seen[index]; };
  EXPECT_THAT((std::vector{at(0), at(9), at(10), at(39), at(40), at(43), at(44), at(55)}),
              ElementsAre(30, 39, 0, 29, 52, 55, 40, 51));
}

}  // namespace
}  // namespace veloria::rules::ludo
