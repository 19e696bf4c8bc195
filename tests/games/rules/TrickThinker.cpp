/*
 * Checks what a computer player considers, plays and assumes in a trick game. ViewOf turns short
 * texts into what seat 0 sees, and the tests hand that view to one of three parts: SensibleCards
 * narrows the hand to a few candidates, ThinkAhead settles on one card from a habit card and the
 * stakes, and HiddenCards deals the unseen cards to the other seats.
 */
#include "games/rules/TrickThinker.h"
#include "Fixture.h"
#include "games/rules/HiddenCards.h"
#include "games/rules/SensibleCards.h"
#include "games/shelem/rules/Game.h"

namespace veloria::rules {
namespace {

// What seat 0 sees while Khesht is trump. `played` holds whole tricks that were led by seat 1.
TrickView ViewOf(const char* hand, const char* trick, const char* played = "") {
  TrickTable table;
  table.trump = Trump::Khesht;
  table.played = ReadTrick(played, 1);
  // Counts whole tricks only, so it must come before the cards of the current trick are appended
  // to `played`.
  table.tricks[0] = static_cast<int>(table.played.size()) / 4;
  // The leader is chosen so that seat 0 plays next: "DA D2" gives 4 - 2 = 2, so the partner led
  // the Ace and seat 3 followed.
  table.trick = ReadTrick(trick, 4 - static_cast<int>(ReadCards(trick).size()));
  table.played.insert(table.played.end(), table.trick.begin(), table.trick.end());
  return {table, 0, ReadCards(hand)};
}

// In the row where an opponent would cut, "D5 D6 K3 D7" has seat 3 trumping a heart, so D4 stays a
// candidate beside DA.
TEST(SensibleCards, AreWhatGoodPlayersConsider) {
  const struct {
    const char *why, *hand, *trick, *cards, *played = "";
  } cases[] = {
      {"no ten is led into higher cards", "D10 D3 P4", "", "D3 P4"},
      {"but when it is the highest", "D10 D3", "", "D10", "DA DK DQ DJ"},
      {"no low card beside the highest", "DA D4 P4 KA K4", "", "DA P4 KA K4"},
      {"except when an opponent would cut it", "DA D4 P4", "", "DA D4 P4", "D5 D6 K3 D7"},
      {"no King into the Ace", "DK P4 P6", "", "P4 P6"},
      {"except before the Queen", "DK DQ P4", "", "DK DQ P4"},
      {"no trump on the partner's Ace", "P4 P7 K3", "DA D2", "P4"},
      {"but on a card that can be beaten", "P4 K3", "D9 D2", "P4 K3"},
      {"no trump that doesn't win", "P4 K3", "D2 K9", "P4"},
      {"no ten for the others", "D10 D3", "DA", "D3"},
      {"one for the partner", "D10 D3", "DA D2", "D10 D3"},
      {"last: what can be won is won, and cheaply", "D3 D9 DQ DK", "D4 D5 DJ", "DQ"},
      {"the lowest of what loses", "D3 D4 D6", "DQ", "D3"},
      {"only bad cards", "D10 D5", "DA", "D10 D5"},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(ToString(SensibleCards(ViewOf(c.hand, c.trick, c.played), shelem::CalculateCardScore)), c.cards) << c.why;
  }
}

TEST(TrickThinker, PlaysByHabitWhatAPartnerUnderstands) {
  const struct {
    const char *why, *hand, *trick, *habit, *card, *played = "";
  } cases[] = {
      {"the habit", "D3 P4 P9", "", "P9", "P9"},
      {"no trump on the partner's trick, however low it is", "P4 P7 K3", "D9 D2", "K3", "P4",
       "DA DK DQ DJ D10 P2 P3 P5"},
      {"leads the highest of equal cards", "DK DQ DJ P4", "", "DJ", "DK"},
      {"also when somebody has played what lay between them", "D9 D7 P4", "", "D7", "D9", "D2 D8 D3 D4"},
      {"but a ten isn't equal to a Jack", "DA DJ D10 P4", "", "DJ", "DJ", "D2 DK DQ D3"},
      {"follows with the lowest of equal cards", "DK DQ DJ", "D2", "DJ", "DJ"},
  };
  // Every outcome is worth 0, so no gain can tell the cards apart; the habit card and the rules of
  // partnership decide alone.
  const TrickStakes stakes{.pointsOf = shelem::CalculateCardScore, .worth = [](const Taken&, int) { return 0; }};
  for (const auto& c : cases) {
    Random random;
    const TrickView view = ViewOf(c.hand, c.trick, c.played);
    EXPECT_EQ(ToString(ThinkAhead(view, ReadCard(c.habit), stakes, 0, random)), c.card) << c.why;
  }
}

TEST(TrickThinker, IsSureWhenAllDealsAgree) {
  // Only the Ace of trumps counts, and just a tenth. The habit is the other card, so the answer KA
  // shows that even a small gain overrules the habit.
  const TrickStakes stakes{.tricksToWin = 1,
                           .pointsOf = [](Card card) { return card == ReadCard("KA") ? 1 : 0; },
                           .worth = [](const Taken& taken, int team) { return 0.1 * taken.points[team]; }};
  Random random;
  EXPECT_EQ(ToString(ThinkAhead(ViewOf("P4 KA", ""), ReadCard("P4"), stakes, 200, random)), "KA");
}

TEST(TrickThinker, GivesTheOthersTheLeastNearTheEnd) {
  const TrickStakes stakes{
      .pointsOf = shelem::CalculateCardScore,
      .worth = [](const Taken& taken, int team) { return taken.points[team] - taken.points[1 - team]; },
      .lostGift = 30};
  Random random;
  // Seat 1's DK wins the trick, since seat 0 has neither a heart nor a trump. Whatever it plays
  // goes to the opponents.
  EXPECT_EQ(ToString(ThinkAhead(ViewOf("PA G5", "DK D9 D2"), ReadCard("G5"), stakes, 200, random)), "G5");
}

TEST(HiddenCards, LieWhereTheyMay) {
  // Seat 2 has run out of hearts, seat 3 of spades, and seat 3 has already played in this trick. Four cards were put
  // away before the play.
  constexpr const char* played = "D4 G5 D6 D7 P4 P5 G6 P6";
  const TrickView view = ViewOf("D2 D3 P2 P3 G2 G3 K2 K3 K4 K5", "G9", played);
  const CardBits unseen = BitsOf(view.Unseen(), Trump::Khesht);
  const HiddenCards hidden(view);
  Random random;
  for (int i = 0; i < 1000; ++i) {
    const std::array<CardBits, 4> hands = hidden.Deal(random);
    EXPECT_EQ(hands[0], 0u);
    // There are 52 - 10 - 9 = 33 unseen cards and 10 + 10 + 9 = 29 places, which leaves the four
    // that were put away.
    EXPECT_EQ((std::array{std::popcount(hands[1]), std::popcount(hands[2]), std::popcount(hands[3])}),
              (std::array{10, 10, 9}));
    // & binds more tightly than |, so this joins the overlaps of the three pairs of hands.
    EXPECT_EQ(hands[1] & hands[2] | hands[2] & hands[3] | hands[1] & hands[3], 0u) << "a card was dealt twice";
    EXPECT_EQ((hands[1] | hands[2] | hands[3]) & ~unseen, 0u) << "a card that everybody has seen";
    EXPECT_EQ(hands[2] & SuitBits(static_cast<int>(Suit::Del)), 0u);
    EXPECT_EQ(hands[3] & SuitBits(static_cast<int>(Suit::Pik)), 0u);
    const CardBits trumps = unseen & SuitBits(static_cast<int>(Suit::Khesht));
    EXPECT_EQ(trumps & ~(hands[1] | hands[2] | hands[3]), 0u) << "nobody puts a trump away";
  }
  // With one card left in hand, all 13 trumps are still unseen and can't all be placed. The deal
  // must still respect that seat 2 has no hearts.
  const HiddenCards late(ViewOf("D2", "", played));
  for (int i = 0; i < 100; ++i) {
    EXPECT_EQ(late.Deal(random)[2] & SuitBits(static_cast<int>(Suit::Del)), 0u) << "there are more trumps than places";
  }
}

}  // namespace
}  // namespace veloria::rules
