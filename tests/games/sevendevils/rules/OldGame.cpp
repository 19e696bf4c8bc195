/*
 * Checks a four-handed form of Seven Devils in which each answer and each draw is a move of its
 * own. Rows of short texts are turned into moves by MoveOf and applied one after the other for
 * whichever seat has the turn, then the turn and the hand sizes are compared. The other tests
 * cover refused moves, the reuse of played cards, the deal and the computer player. Apply takes no
 * source of chance here, so the same moves from the same deal give the same game.
 */
#include "games/sevendevils/rules/OldGame.h"

#include "games/sevendevils/rules/ComputerPlayer.h"
#include "tests/games/rules/SheddingFixture.h"

namespace veloria::rules::sevendevils {
namespace {

using shedding::CountCards, shedding::Read, shedding::Start;

Card One(const char* card) { return Read<OldGame>(card).at(0); }

// Reads a move from a short text: "D7" plays that card, "+" draws a card, "!2" chooses the player at seat 2, and "?K"
// names the suit Khesht.
Move MoveOf(const std::string& word) {
  if (word == "+") return TakeCard{};
  if (word[0] == '!') return ChoosePlayer{word[1] - '0'};
  // Reading a card needs a rank as well, so "?K" is read as "K2" and only the suit is kept.
  if (word[0] == '?') return ChooseHokm{One((word.substr(1) + "2").c_str()).suit};
  return PlayCard{One(word.c_str())};
}

// One row of the table below. The seat isn't written with the moves, because the turn shifts by
// itself: in "D2 !2 +" seat 0 plays and chooses, then seat 2 has to draw before seat 1 goes on.
struct Line {
  const char* why;
  const char* toMatch;
  std::vector<const char*> hands;
  const char* moves;  // the moves that the players make one after the other
  const char* after;  // whose turn it is after these moves, and how many cards each player has then
  // Cards are drawn from the end, so K7 comes first.
  const char* pile = "K2 K3 K4 K5 K6 K7";
};

// A penalty outlasts an answer that isn't a seven: in "D7 DA +" seat 1 goes from 3 cards to 2,
// then draws two and has 4, and its Ace still skips seat 2. With only K2 in the pile, the second
// card owed is the D5 from under the D7.
const Line lines[] = {
    {"a plain card", "D5", {"D3 G4", "P4", "P5", "P6"}, "D3", "1: 1 1 1 1"},
    {"nothing fits: one card, and the turn is over", "D5", {"G4", "P4", "P5", "P6"}, "+", "1: 2 1 1 1", "D9"},
    {"a 2", "D5", {"D2 G4", "P4", "P5", "P6"}, "D2 !2 +", "1: 1 1 2 1"},
    {"a 7 on nobody's", "D5", {"D7 G4", "P4", "P5", "P6"}, "D7 +", "1: 1 3 1 1"},
    {"a 7 on a 7, the third has none", "D5", {"D7 G4", "P7 P4", "P5", "P6"}, "D7 P7 +", "2: 1 1 5 1"},
    {"a 7 answered by another card", "D5", {"D7 G4", "P7 DA P4", "P5", "P6"}, "D7 DA +", "3: 1 4 1 1"},
    {"answered by a 2: he draws, then gives", "D5", {"D7 G4", "P7 D2 P4", "P5", "P6"}, "D7 D2 + !3 +", "2: 1 4 1 2"},
    {"answered by the last card: he draws first", "D5", {"D7 G4", "P7 D3", "P5", "P6"}, "D7 D3 +", "2: 1 3 1 1"},
    {"an 8", "D5", {"D8 D4 G4", "P4", "P5", "P6"}, "D8 D4", "1: 1 1 1 1"},
    {"an 8 that can't be followed", "D5", {"D8 G4", "P4", "P5", "P6"}, "D8 +", "1: 2 1 1 1"},
    {"a 10", "D5", {"D10 G4", "P4", "P5", "P6"}, "D10", "3: 1 1 1 1"},
    {"an Ace", "D5", {"DA G4", "P4", "P5", "P6"}, "DA", "2: 1 1 1 1"},
    {"an Ace after a 10", "D5", {"D10 G4", "P4", "P5", "DA P6"}, "D10 DA", "1: 1 1 1 1"},
    {"a Jack, and the suit", "D5", {"DJ G4", "P4 K9", "P5", "P6"}, "DJ ?K K9", "2: 1 1 1 1"},
    {"a Jack on a Jack", "D5", {"DJ G4", "P4 PJ", "P5", "P6"}, "DJ ?K PJ ?G", "2: 1 1 1 1"},
    {"the last card does nothing more", "D5", {"D7", "P4", "P5", "P6"}, "D7", "0: 0 1 1 1 over"},
    {"fewer cards than owed", "D5", {"D7 G4", "P4", "P5", "P6"}, "D7 +", "1: 1 3 1 1", "K2"},
    {"no card at all", "D5", {"G4", "P4", "P5", "P6"}, "+", "1: 1 1 1 1", ""},
};

TEST(OldSevenDevils, CardsDoWhatTheyAreFor) {
  for (const Line& line : lines) {
    OldGame game = Start<OldGame>(line.toMatch, line.hands, line.pile);
    std::istringstream moves(line.moves);
    for (std::string word; moves >> word;) {
      // Checked first, so that a wrong row is reported with its move instead of ending in an
      // exception from Apply.
      ASSERT_TRUE(game.IsLegal(game.table.turn, MoveOf(word))) << line.why << ": " << word << "\n" << ToString(game);
      game.Apply(game.table.turn, MoveOf(word));
    }
    std::string after = std::to_string(game.table.turn) + ":";
    for (int seat = 0; seat < 4; ++seat) after += " " + std::to_string(game.hands[seat].size());
    if (game.table.phase == Phase::Over) after += " over";
    EXPECT_EQ(after, line.after) << line.why << "\n" << ToString(game);
  }
}

TEST(OldSevenDevils, AJackMustFit) {
  OldGame game = Start<OldGame>("D5", {"PJ D4", "K9 P9", "P5", "P6"});
  // Here a Jack needs the right suit or another Jack below it, unlike in the other form of the
  // game, where it goes on anything.
  EXPECT_FALSE(game.IsLegal(0, MoveOf("PJ")));
  EXPECT_FALSE(game.IsLegal(0, TakeCard{})) << "the player can play";
  EXPECT_FALSE(game.IsLegal(1, MoveOf("K9"))) << "it isn't the player's turn";
  const OldGame before = game;
  EXPECT_THROW(game.Apply(0, MoveOf("PJ")), Error);
  EXPECT_EQ(game, before);
}

TEST(OldSevenDevils, UsedCardsComeBackInTheirOrder) {
  OldGame game = Start<OldGame>("G2 G3 G4 D5", {"D7 G9", "P4", "P5", "P6"}, "K2 K3");
  game.Apply(0, MoveOf("D7"));
  // Raises the debt from two to four, more than the two cards in the pile.
  game.owed->count = 4;
  const Events events = game.Apply(0, TakeCard{});
  // K3 and K2 empty the pile. The cards under D7 are then turned over, so the oldest, G2, is drawn
  // first and D5 ends up at the bottom.
  EXPECT_EQ(game.hands[1], Read<OldGame>("P4 K3 K2 G2 G3"));
  EXPECT_EQ(game.pile, Read<OldGame>("D5 G4"));
  EXPECT_EQ(game.table.played, Read<OldGame>("D7"));
  // The game reports three events: the player has drawn some cards, the played cards were shuffled for a new pile, and
  // the player has drawn the rest from that.
  EXPECT_EQ(events.size(), 3u);
}

TEST(OldSevenDevils, DealsByPosition) {
  for (int first = 0; first < 4; ++first) {
    OldGame game({.seats = 4});
    game.Deal(FullDeck(), first);
    // Each seat gets a block of seven cards: positions 0 to 6 go to the first seat and 7 to 13 to
    // the next, so the pile starts at 4 * 7 = 28.
    EXPECT_EQ(game.hands[(first + 1) % 4].front(), Card::At(7));
    EXPECT_EQ(game.pile.front(), Card::At(28));
    EXPECT_EQ(game.pile.back(), Card::At(49));
    EXPECT_EQ(game.table.toMatch, Card::At(50));
    EXPECT_EQ(game.table.turn, first);
    // 28 dealt cards, 22 in the pile and the open one; the card at position 51 stays out of the
    // game.
    EXPECT_EQ(CountCards(game), 51u);
  }
}

TEST(OldSevenDevils, TheComputerNamesWhatItHadMostOf) {
  OldGame game = Start<OldGame>("DJ", {"D4 P4", "P5", "P6", "P7"});
  game.table.phase = Phase::ChooseSuit;
  // Hearts and Pik tie with two each, and the later suit is named.
  game.held[0] = {2, 2, 1, 0};
  EXPECT_EQ(AiMove(game, 0), Move{ChooseHokm{Suit::Pik}});
}

// Plays ten thousand games to their ends. Checks that every step has a new number, and that no card gets lost.
TEST(OldSevenDevils, TenThousandGamesEnd) {
  Random random(1);
  for (int i = 0; i < 10'000; ++i) {
    OldGame game({.seats = 4});
    game.Deal(game.NewDeck(random), i % 4);
    // In every fourth game all seats choose at random among the legal moves, which reaches
    // positions that the computer player would avoid.
    const bool people = i % 4 == 0;
    for (int moves = 0; game.table.phase != Phase::Over; ++moves) {
      // Stops a game that would otherwise go round forever.
      ASSERT_LT(moves, 20'000) << ToString(game);
      const int seat = game.table.turn, step = game.steps;
      const auto legal = game.LegalMoves(seat);
      ASSERT_FALSE(legal.empty()) << ToString(game);
      const Move move = people ? legal[random.Range(0, static_cast<int>(legal.size()))] : AiMove(game, seat);
      game.Apply(seat, move);
      ASSERT_EQ(CountCards(game), 51u);
      if (std::holds_alternative<TakeCard>(move) || std::holds_alternative<ChooseHokm>(move)) {
        ASSERT_GT(game.steps, step) << "said twice, it would count twice";
      }
    }
  }
}

}  // namespace
}  // namespace veloria::rules::sevendevils
