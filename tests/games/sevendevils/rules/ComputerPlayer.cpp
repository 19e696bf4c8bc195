#include "games/sevendevils/rules/ComputerPlayer.h"

#include "tests/games/rules/SheddingFixture.h"

namespace veloria::rules::sevendevils {
namespace {

struct Case {
  const char* why;
  const char* hand;  // the computer player's hand; the card on the table is the nine of the suit Pik
  HandSizes sizes;   // how many cards each player has; the computer player has seat 0, and seat 1 plays next
  const char* card;
};

constexpr Case cases[] = {
    {"a 2 when somebody is close", "P5 PA P2", {3, 5, 3}, "P2"},
    {"else a plain card", "P2 P7 P5", {3, 4, 4}, "P5"},
    {"an 8 that can be followed", "P5 P8", {2, 5, 5}, "P8"},
    {"an 8 that can't waits", "P8 D9", {2, 5, 5}, "D9"},
    {"a 7 when somebody is close", "P5 PA P7", {3, 5, 3}, "P7"},
    {"an Ace when the next is close", "P5 P10 PA", {3, 3, 5}, "PA"},
    {"a 10 when the next is close", "P5 P10", {2, 3, 5}, "P10"},
    {"no Ace when only another is close", "PA P10 P5", {3, 5, 3}, "P5"},
    {"a Jack last", "DJ D9", {2, 3, 3}, "D9"},
    {"a Jack alone", "D4 DJ", {2, 5, 5}, "DJ"},
    {"only special cards: the first", "P10 PA", {2, 5, 5}, "P10"},
};

TEST(SevenDevilsComputerPlayer, KeepsSpecialCardsForTheirMoment) {
  for (const Case& c : cases) {
    const Game game = shedding::Start<Game>("P9", {"", "", ""});
    EXPECT_EQ(ToString(AiPlayCard(game.table, 0, shedding::Read<Game>(c.hand), c.sizes)), c.card) << c.why;
  }
}

TEST(SevenDevilsComputerPlayer, GivesTheCardOfATwoToTheShortestHand) {
  Random random;
  Game game = shedding::Start<Game>("P2", {"P3 P4 P5", "P6", "P7 P8", "D7 D8"});
  game.table.phase = Phase::ChoosePlayer;
  EXPECT_EQ(AiMove(game, 1, random), Move{ChoosePlayer{2}});
  game.hands[0].resize(2);
  // A player who has played a two chooses an opponent, who must draw a card. The computer player chooses one with the
  // fewest cards; if there are several, the one with the lowest seat number.
  EXPECT_EQ(AiMove(game, 1, random), Move{ChoosePlayer{0}});
  game.settings.online = true;
  // A player who has played a two chooses an opponent, who must draw a card. If several have the fewest cards, the
  // computer player at an online table chooses the one of them whose turn comes first.
  EXPECT_EQ(AiMove(game, 1, random), Move{ChoosePlayer{2}});
}

TEST(SevenDevilsComputerPlayer, NamesItsLongestSuitInARoom) {
  Random random;
  Game game = shedding::Start<Game>("DJ", {"D3 P4 D5 P6", "K2"});
  game.table.phase = Phase::ChooseSuit;
  game.settings.online = true;
  // The computer player must name a suit. If it has equally many cards of several suits, it names the last one of
  // these.
  EXPECT_EQ(AiMove(game, 0, random), Move{ChooseHokm{Suit::Pik}});
}

}  // namespace
}  // namespace veloria::rules::sevendevils
