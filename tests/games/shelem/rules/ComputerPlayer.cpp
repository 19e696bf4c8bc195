#include "games/shelem/rules/ComputerPlayer.h"

#include "tests/games/rules/Fixture.h"

namespace veloria::rules::shelem {
namespace {

TEST(ShelemComputerPlayer, BidsUpTo110) {
  const struct {
    const char* why;
    int bid;
    std::array<bool, 4> passed;
    double share;  // how often the computer player makes a higher bid instead of passing, from 0 to 1
  } cases[] = {
      {"opens", 0, {}, 1},
      {"raises to 105", 100, {}, 2 / 3.0},
      {"raises to 110", 105, {}, 1 / 3.0},
      {"never above 110", 110, {}, 0},
      {"leaves it to the partner", 100, {false, true, false, true}, 0},
      {"not to an opponent", 100, {false, false, true, true}, 2 / 3.0},
  };
  Random random;
  for (const auto& c : cases) {
    Table table;
    table.bid = c.bid;
    table.passed = c.passed;
    int raises = 0;
    for (int i = 0; i < 3000; ++i) raises += ObligateByAi(table, 0, random).value > c.bid;
    EXPECT_NEAR(raises / 3000.0, c.share, 0.05) << c.why;
  }
}

TEST(ShelemComputerPlayer, BidsInARoomWhatItsHandIsWorth) {
  constexpr const char *weak = "D2 D3 D4 P2 P3 P4 K2 K3 K4 G2 G3 G4", *good = "DA D3 D4 DJ D9 PA P3 P4 K2 K3 G2 G3";
  const struct {
    const char* why;
    const char* hand;
    int bid;
    std::array<bool, 4> passed;
    int answer;
    bool isTimid = false;
  } cases[] = {
      {"nothing to bid on", weak, 0, {}, 0},
      {"opens", good, 0, {}, 105},
      {"the partner hears of a long suit", "D2 D3 D4 D6 D7 D8 D9 DJ P3 P4 G2 K3", 0, {}, 130},
      {"raises", good, 120, {}, 125},
      {"too high", good, 125, {}, 0},
      {"too high against newcomers", good, 120, {}, 0, true},
      {"a long suit is worth more than Aces", "D2 D3 D4 D6 D7 D8 D9 DJ P3 P4 G2 K3", 145, {}, 150},
      {"the opponent's bid behind his partner's pass", good, 100, {false, false, true, true}, 105},
      {"the partner's stands", good, 110, {false, false, false, true}, 0},
      {"but not below a much better hand", good, 105, {false, false, false, true}, 110},
      {"nobody bids more than there is", "D2 D3 D4 D5 D6 D7 D8 D9 DJ DQ P4 G2", 160, {}, 0},
  };
  for (const auto& c : cases) {
    Table table;
    table.bid = c.bid;
    table.passed = c.passed;
    EXPECT_EQ(ObligateByHand(table, 0, ReadCards(c.hand), c.isTimid).value, c.answer) << c.why;
  }
}

TEST(ShelemComputerPlayer, PutsTensAndFivesAway) {
  EXPECT_EQ(ToString(GetBestRemoveCard(ReadCards("D3 P5 G10 K10"))), "G10");
  EXPECT_EQ(ToString(GetBestRemoveCard(ReadCards("D3 P5 K2"))), "P5");
  EXPECT_EQ(ToString(GetBestRemoveCard(ReadCards("D3 PK K2 G2"))), "K2");
}

TEST(ShelemComputerPlayer, EmptiesItsShortestSuitsInARoom) {
  const struct {
    const char *why, *hand, *away;
  } cases[] = {
      {"the shortest, points first", "DA DK DQ D9 D7 D4 P10 P7 G10 G9 G5 K9 K8 K4 K3 K2", "P10 P7 G10 G5"},
      {"not what wins", "DQ DJ D10 D9 D8 D7 D6 PA PK P4 GA G3 K9 K8 K4 K2", "G3 P4 K2 K4"},
  };
  for (const auto& c : cases) {
    Game game;
    game.table.phase = Phase::SelectFourCard;
    game.hands[0] = ReadCards(c.hand);
    Random random;
    while (game.table.phase == Phase::SelectFourCard) game.Apply(0, MoveInRoom(game, 0, true, random));
    Cards away;
    for (const Play& play : game.table.played) away.push_back(play.card);
    EXPECT_EQ(ToString(away), c.away) << c.why;
  }
}

struct Case {
  const char* why;
  const char* hand;
  // The cards that the others have already played in this trick; the computer player has seat 0 and plays next.
  const char* trick;
  const char* card;
  const char* played = "";  // the cards that were played in earlier tricks
};

// Hands in the card game Shelem, and the card that the computer player must play from each. The trump suit is Khesht.
constexpr Case cases[] = {
    {"last, ours: the ten for the partner", "D5 D10 DK", "D2 DJ D4", "D10"},
    {"last, theirs, only points: the five", "D5 D10", "DJ D2 D3", "D5"},
    {"last, theirs, no winner: a card without points", "D5 D6", "DJ D2 D3", "D6"},
    {"third, theirs: the highest", "D10 DA", "D5 D9", "DA"},
    {"third, theirs: but not the ten", "D4 D10", "D5 D9", "D4"},
    {"third, the partner's King stands: the ten", "D3 D10 DA", "DK D9", "D10"},
    {"a cut trick, theirs: no points", "D5 D6 D10", "D2 K3", "D6"},
    {"second with a King, the Ace still out: try it", "D3 D10 DK", "D5", "DK"},
    {"second with a King, the Ace gone: keep it back", "D3 D9 DK", "D5", "D9", "DA"},
    {"void, only points: the five", "P5 P10 PA", "D2 D3", "P5"},
    {"void, last, ours: the ten", "P3 P10 K2", "D2 DJ D4", "P10"},
    {"void, their trump is too high: no points", "P5 P6 K4", "D2 K9", "P6"},
};

TEST(ShelemComputerPlayer, KeepsPointsFromTheOthers) {
  for (const Case& c : cases) {
    TrickTable table;
    table.trump = Trump::Khesht;
    table.played = ReadTrick(c.played, 1);
    table.trick = ReadTrick(c.trick, 4 - static_cast<int>(ReadCards(c.trick).size()));
    table.played.insert(table.played.end(), table.trick.begin(), table.trick.end());
    Random random;
    EXPECT_EQ(ToString(AiPlayCard(table, 0, ReadCards(c.hand), random)), c.card) << c.why;
  }
}

TEST(ShelemComputerPlayer, NamesItsBestSuitByTheFirstLead) {
  const auto lead = [](const char* hand) {
    Random random;
    return ToString(AiPlayCard(TrickTable{}, 0, ReadCards(hand), random));
  };
  EXPECT_EQ(lead("D2 PK PA P3"), "PA");
  EXPECT_EQ(lead("D2 PK P5 P7"), "P7");
  // The best suit in this hand has only cards that bring points, so the computer player plays the last card of the hand
  // instead.
  EXPECT_EQ(lead("P10 P5 D3 G2"), "G2");
  // Two suits in this hand are equally good. The computer player begins the trick with a card of Pik, the first of them
  // in the order of the suits.
  EXPECT_EQ(lead("K9 K2 P9 P2 D3"), "P2");
}

TEST(ShelemComputerPlayer, NamesALongSuitInARoom) {
  Game game;
  game.table.phase = Phase::PlayCard;
  game.table.hakem = 0;
  game.hands[0] = ReadCards("DK DJ D8 D6 K9 K7 K6 K4 K3 PA PK GA");
  Random random;
  EXPECT_EQ(MoveInRoom(game, 0, true, random), Move{PlayCard{ReadCard("K3")}});
}

TEST(ShelemComputerPlayer, LeadsASideAceAtOnceInARoom) {
  Game game;
  game.table.phase = Phase::PlayCard;
  game.table.trump = Trump::Khesht;
  game.table.hakem = 1;
  game.hands[0] = ReadCards("D2 D9 PA G4 KA");
  Random random;
  EXPECT_EQ(MoveInRoom(game, 0, true, random), Move{PlayCard{ReadCard("PA")}});

  // An opponent has run out of this suit and could play a trump on the Ace.
  game.table.played = ReadTrick("P3 G8 P4 P6", 0);
  game.table.tricks = {1, 0};
  game.hands[0] = ReadCards("D2 D9 PA G4");
  EXPECT_NE(MoveInRoom(game, 0, true, random), Move{PlayCard{ReadCard("PA")}});
}

}  // namespace
}  // namespace veloria::rules::shelem
