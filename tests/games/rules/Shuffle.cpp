#include "games/rules/Shuffle.h"

#include <gmock/gmock.h>

#include <set>

namespace veloria::rules {
namespace {

TEST(Shuffle, DealsWithoutVeryLongSuits) {
  Random random(3);
  // `maxCap` limits how many cards of one suit a hand gets at a time. Even with a limit of 0, which allows no cards at
  // all, the deck must be complete.
  for (float maxCap : {0.0f, 3.0f}) {
    int sum = 0;
    for (int i = 0; i < 500; ++i) {
      const DeckOrder order = FillShuffleDeck(0, maxCap, random);
      ASSERT_EQ(std::set(order.begin(), order.end()).size(), 52u);
      std::array<int, 4> suits{};
      // The positions in the deck of the 13 cards that seat 0 gets.
      for (int at : {0, 1, 2, 3, 4, 20, 21, 22, 23, 36, 37, 38, 39}) ++suits[order[at] / 13];
      sum += std::ranges::max(suits);
    }
    // How many cards the longest suit of a hand has on average; in a fair deal it would be 4.9.
    EXPECT_LT(sum / 500.0, 4.6);
  }
}

TEST(Shuffle, LosesNoCardHoweverItIsDone) {
  Random random(5);
  const auto expectWhole = [](const DeckOrder& order) {
    EXPECT_EQ(order.size(), 52u);
    EXPECT_EQ(std::set(order.begin(), order.end()).size(), 52u);
    int sum = 0;
    for (int seat = 0; seat < 4; ++seat) sum += HandValue(order, seat);
    EXPECT_EQ(sum, 4 * (2 + 14) * 13 / 2);
  };
  for (const float cap : {-3.0f, 0.0f, 0.8f, 3.0f, 9.0f}) expectWhole(RandomShuffleCards(cap, 3, random));
  for (const double probability : {-1.0, 0.0, 0.02, 0.5, 3.0, 1e9}) {
    for (int i = 0; i < 50; ++i) expectWhole(GenerateShuffleCardV2(i, probability, random));
  }
}

TEST(Shuffle, ExchangesHandsAndSuitsByLot) {
  Random random(4);
  const DeckOrder order = FillShuffleDeck(0, 3, random);
  std::set<std::array<int, 13>> hands;
  for (int seat = 0; seat < 4; ++seat) hands.insert(HandOf(order, seat));
  std::set<DeckOrder> byHands, bySuits;
  for (int i = 0; i < 500; ++i) {
    const DeckOrder exchanged = *byHands.insert(ExchangeHands(order, random)).first;
    for (int seat = 0; seat < 4; ++seat) EXPECT_TRUE(hands.contains(HandOf(exchanged, seat)));
    const DeckOrder renamed = *bySuits.insert(ExchangeSuits(order, random)).first;
    EXPECT_EQ(std::set(renamed.begin(), renamed.end()).size(), 52u);
    for (int seat = 0; seat < 4; ++seat) EXPECT_EQ(HandValue(renamed, seat), HandValue(order, seat));
  }
  EXPECT_EQ(byHands.size(), 24u);
  EXPECT_EQ(bySuits.size(), 24u);
}

TEST(Shuffle, PicksPreparedDealsByWeight) {
  const std::vector<PreparedDeal> deals{{1, {1}}, {3, {3}}, {2, {2}}};
  Random random;
  std::map<int, int> picked;
  for (int i = 0; i < 6000; ++i) ++picked[PickDeal(deals, {}, random).chance];
  EXPECT_NEAR(picked[1], 1000, 150);
  EXPECT_NEAR(picked[3], 3000, 200);

  const std::vector<int> onlyTwos{2}, none{7};
  for (int i = 0; i < 20; ++i) EXPECT_EQ(PickDeal(deals, onlyTwos, random).chance, 2);
  EXPECT_NO_THROW(PickDeal(deals, none, random));
}

}  // namespace
}  // namespace veloria::rules
