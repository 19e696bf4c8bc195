/*
 * Builds a deck order whose hands hold few very long suits, and picks prepared deals by weight.
 * Three hands draw in turn from one pool of four suits and put their surplus back, so the pool
 * holds exactly the undealt cards. What is left after the third hand is the fourth.
 */
#include "rules/Shuffle.h"

#include "base/Error.h"

namespace veloria::rules {
namespace {

using Pile = std::vector<int>;
using Suits = std::array<Pile, 4>;

void MoveRandomCard(Pile& from, Pile& to, Random& random) {
  const auto card = from.begin() + random.Range(0, static_cast<int>(from.size()));
  to.push_back(*card);
  from.erase(card);
}

std::size_t Count(const Suits& suits) {
  std::size_t count = 0;
  for (const Pile& pile : suits) count += pile.size();
  return count;
}

// The longest suit; one of them by chance when several are.
int LongestSuit(const Suits& hand, Random& random) {
  std::array<int, 4> suits{0, 1, 2, 3};
  random.Shuffle(suits);
  return *std::ranges::max_element(suits, {}, [&](int suit) { return hand[suit].size(); });
}

// The pool must hold enough for the loop to go on. Even the third hand starts with 26 cards there,
// so while it has 12 or fewer, some suit still has at least 4.
Suits TakeHand(Suits& pool, float minCap, float maxCap, Random& random) {
  Suits hand;
  std::array<int, 4> suits{0, 1, 2, 3};
  // The count is checked only between passes over all four suits, so a hand can overshoot: 12
  // cards and 2 more of each suit make 20, and 7 go back.
  while (Count(hand) < 13) {
    random.Shuffle(suits);
    for (int suit : suits) {
      const int left = static_cast<int>(pool[suit].size());
      const int wanted = static_cast<int>(random.Range(minCap, std::min(maxCap, static_cast<float>(left))));
      // When fewer than `minCap` cards are left, `wanted` can exceed them; this limit keeps the
      // draw within the suit.
      for (int i = std::min(wanted, left); i > 0; --i) MoveRandomCard(pool[suit], hand[suit], random);
    }
  }
  while (Count(hand) > 13) {
    const int suit = LongestSuit(hand, random);
    MoveRandomCard(hand[suit], pool[suit], random);
  }
  return hand;
}

}  // namespace

DeckOrder FillShuffleDeck(float minCap, float maxCap, Random& random) {
  maxCap = std::max(maxCap, 2.0f);  // with less hardly a card would ever be taken
  Suits pool;
  for (int card = 0; card < 52; ++card) pool[card / 13].push_back(card);

  DeckOrder order(52);
  for (int seat = 0; seat < 4; ++seat) {
    Pile cards;
    for (const Pile& suit : seat < 3 ? TakeHand(pool, minCap, maxCap, random) : pool)
      cards.insert(cards.end(), suit.begin(), suit.end());
    random.Shuffle(cards);
    std::copy_n(cards.begin(), 5, order.begin() + 5 * seat);
    std::copy_n(cards.begin() + 5, 4, order.begin() + 20 + 4 * seat);
    std::copy_n(cards.begin() + 9, 4, order.begin() + 36 + 4 * seat);
  }
  return order;
}

// A deal enters the bag `chance` times: with chances 1 and 3, the second is picked three times in
// four. The result refers into `deals`, which must outlive it.
const PreparedDeal& PickDeal(std::span<const PreparedDeal> deals, std::span<const int> includeChances, Random& random) {
  std::vector<const PreparedDeal*> bag;
  for (const PreparedDeal& deal : deals)
    if (includeChances.empty() || std::ranges::find(includeChances, deal.chance) != includeChances.end())
      bag.insert(bag.end(), std::max(deal.chance, 0), &deal);
  if (!bag.empty()) return *bag[random.Range(0, static_cast<int>(bag.size()))];
  if (deals.empty()) throw Error("No prepared deals to pick from");
  return deals[random.Range(0, static_cast<int>(deals.size()))];
}

}  // namespace veloria::rules
