/*
 * Checks how decks for offline games are prepared before Game deals them: the order of cards by
 * seat, the luck given to the player, and the limits on strong hands. FirstCards shapes the
 * opening cards, and ArrangeStock shapes the rest once the trump is known.
 */
#include "games/hokm/rules/OfflineDeal.h"

#include "tests/games/rules/Fixture.h"

namespace veloria::rules::hokm {
namespace {

TEST(HokmOfflineDeal, GivesEachSeatItsPartOfTheOrder) {
  DeckOrder order;
  for (int i = 0; i < 52; ++i) order.push_back(i);
  Game game({}, 2);
  const Events events = game.Deal(DeckOf(order, 2));
  EXPECT_EQ(std::get<CardsDealt>(events[0]).seat, 2);
  game.Apply(2, ChooseTrump{Trump::Del});
  for (int seat = 0; seat < 4; ++seat) {
    std::vector<int> places;
    for (Card card : game.hands[seat]) places.push_back(card.Index());
    // The order is laid out by seat and not from the hakem on: seat 2 owns the places 10 to 14, 28
    // to 31 and 44 to 47. DeckOf must turn this into the order in which Game deals.
    const int first = 5 * seat, second = 20 + 4 * seat, third = 36 + 4 * seat;
    EXPECT_THAT(places, testing::ElementsAre(first, first + 1, first + 2, first + 3, first + 4, second, second + 1,
                                             second + 2, second + 3, third, third + 1, third + 2, third + 3));
  }
}

TEST(HokmOfflineDeal, LuckMakesThePlayerHakemAndDealsHighCardsTwice) {
  Random random(2);
  EXPECT_THAT(DrawHakem(HakemDeck(true, random)), testing::ElementsAre(Play{0, ReadCard("DA")}));

  OfflineDealer dealer;
  const Cards deck = dealer.FirstCards(0, {.isLucky = true}, random);
  EXPECT_GE(std::min(deck[0].value, deck[1].value), jack);
  int high = 0;
  // Asks the same dealer again, because it must not go on giving luck: that would make all 100
  // first cards high.
  for (int i = 0; i < 100; ++i) high += dealer.FirstCards(0, {.isLucky = true}, random)[0].value >= jack;
  EXPECT_LT(high, 60);
}

// Checks that the rest of the deck is already shuffled when the player chooses the trump. A saved game that continues
// at this point deals these cards in their stored order.
TEST(HokmOfflineDeal, ShufflesTheCardsThatFollowTheTrump) {
  Random random(3);
  Game game({}, 0);
  game.Deal(OfflineDealer().FirstCards(0, {}, random));
  EXPECT_FALSE(std::ranges::is_sorted(game.stock, {}, &Card::Index));
}

TEST(HokmOfflineDeal, KeepsHighCardsAndTooManyTrumpsAway) {
  Random random(7);
  OfflineDealer dealer;
  const Favour favour{.rndDef = 2, .rndAi = 2, .difficulty = 3};
  int longest = 0;
  for (int i = 0; i < 2000; ++i) {
    Game game({}, i % 4);
    game.Deal(dealer.FirstCards(game.table.hakem, favour, random));
    // Only the five opening cards are in the hand yet, so this limit says nothing about the stock.
    for (Card card : game.hands[1]) EXPECT_TRUE(card.value <= 10 || card.value == queen) << ToString(card);
    // Must come before the trump is applied, since that move deals out the stock.
    dealer.ArrangeStock(game, Trump::Pik, favour, random);
    game.Apply(game.table.hakem, ChooseTrump{Trump::Pik});

    Cards all;
    for (const Cards& hand : game.hands) {
      all.insert(all.end(), hand.begin(), hand.end());
      const auto trumps = std::ranges::count(hand, Suit::Pik, &Card::suit);
      longest = std::max(longest, static_cast<int>(trumps));
    }
    std::ranges::sort(all);
    // Arranging may only move cards: one lost or doubled would show here.
    ASSERT_EQ(all, FullDeck());
    ASSERT_EQ(dealer.DrawsOfHand()[3].rndAis.size(), 13u);
  }
  EXPECT_LE(longest, 9);
}

}  // namespace
}  // namespace veloria::rules::hokm
