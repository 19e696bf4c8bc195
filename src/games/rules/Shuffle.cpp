/*
 * Makes and rearranges decks of 52 numbers, in which card / 13 gives the suit and card % 13 the
 * place within it. `Deal` fills one hand after another from a pool sorted by suit, while the
 * riffle starts from a sorted deck and interleaves its halves. `PlacesOf` ties seats to positions
 * in the deck; dealing, exchanging and reading hands all go through it, so that they agree on who
 * holds what.
 */
#include "games/rules/Shuffle.h"

#include <numbers>
#include <numeric>
#include <tuple>

#include "base/Error.h"
#include "games/rules/Card.h"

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

// The suit of which a hand holds most cards. Between suits of equal length chance decides.
int LongestSuit(const Suits& hand, Random& random) {
  std::array<int, 4> suits{0, 1, 2, 3};
  random.Shuffle(suits);
  return *std::ranges::max_element(suits, {}, [&](int suit) { return hand[suit].size(); });
}

// Takes the cards of one hand out of `pool`, which holds the undealt cards by suit. `howMany` decides how many cards of
// a suit the hand takes at a time.
template <typename HowMany>
Suits TakeHand(Suits& pool, const HowMany& howMany, Random& random) {
  Suits hand;
  std::array<int, 4> suits{0, 1, 2, 3};
  // A pass over the suits doesn't stop at 13 cards: a hand of 12 that takes 2 more of each suit
  // has 20 and gives 7 back. So the pool shrinks by exactly 13 for each hand, which leaves 13 for
  // the last seat.
  while (Count(hand) < 13) {
    random.Shuffle(suits);
    for (int suit : suits) {
      const int left = static_cast<int>(pool[suit].size());
      for (int i = std::min(howMany(left), left); i > 0; --i) MoveRandomCard(pool[suit], hand[suit], random);
    }
  }
  while (Count(hand) > 13) {
    const int suit = LongestSuit(hand, random);
    MoveRandomCard(hand[suit], pool[suit], random);
  }
  return hand;
}

// The positions in a shuffled deck whose cards this seat gets.
std::array<int, 13> PlacesOf(int seat) {
  std::array<int, 13> places;
  for (int i = 0; i < 13; ++i) places[i] = i < 5 ? 5 * seat + i : i < 9 ? 15 + 4 * seat + i : 27 + 4 * seat + i;
  return places;
}

template <typename HowMany>
DeckOrder Deal(const HowMany& howMany, Random& random) {
  Suits pool;
  for (int card = 0; card < 52; ++card) pool[card / 13].push_back(card);

  DeckOrder order(52);
  for (int seat = 0; seat < 4; ++seat) {
    Pile cards;
    for (const Pile& suit : seat < 3 ? TakeHand(pool, howMany, random) : pool) {
      cards.insert(cards.end(), suit.begin(), suit.end());
    }
    // Until here the cards are grouped by suit, and the first five places of a seat would often
    // get a single suit.
    random.Shuffle(cards);
    for (int i = 0; const int place : PlacesOf(seat)) order[place] = cards[i++];
  }
  return order;
}

// The lowest value that is allowed for `maxCap`, the most cards that a hand takes from a suit at a time. With a lower
// value, a hand would hardly ever take a card, and dealing would not end.
constexpr float leastMaxCap = 2;

double Gauss(double mu, double sigma, Random& random) {
  // The result is below 1, so 1 - uniform() is never 0 and the logarithm stays finite.
  const auto uniform = [&] { return static_cast<double>(random.Next() >> 11) * 0x1p-53; };
  const double radius = std::sqrt(-2 * std::log(1 - uniform()));
  return radius * std::sin(2 * std::numbers::pi * (1 - uniform())) * sigma + mu;
}

using Packets = std::vector<std::span<const int>>;

// Splits half a deck into the small packets that fall one after another in a riffle shuffle.
Packets CutIntoPackets(std::span<const int> half, double mu, double sigma, Random& random) {
  Packets packets;
  while (!half.empty()) {
    // With `mu` 2, a draw of 2.3 makes a packet of 3 cards. A draw below -0.5 makes an empty
    // packet, so that the other half drops two in a row.
    const double size = std::nearbyint(Gauss(std::max(mu, 0.0), sigma, random)) + 1;
    const auto count = static_cast<std::size_t>(std::clamp(size, 0.0, static_cast<double>(half.size())));
    packets.push_back(half.first(count));
    half = half.subspan(count);
  }
  return packets;
}

DeckOrder ShuffleWithParameters(const DeckOrder& cards, double mu, double sigma, Random& random) {
  const std::span all(cards);
  const Packets left = CutIntoPackets(all.first(26), mu, sigma, random);
  const Packets right = CutIntoPackets(all.subspan(26), mu, sigma, random);
  // The half with fewer packets begins, or the second half if both have equally many. When it runs
  // out, the rest of the other half follows in its old order.
  const auto& [first, second] = left.size() < right.size() ? std::tie(left, right) : std::tie(right, left);
  DeckOrder order;
  for (std::size_t i = 0; i < std::max(first.size(), second.size()); ++i) {
    for (const Packets* packets : {&first, &second}) {
      if (i < packets->size()) order.insert(order.end(), (*packets)[i].begin(), (*packets)[i].end());
    }
  }
  return order;
}

}  // namespace

DeckOrder FillShuffleDeck(float minCap, float maxCap, Random& random) {
  maxCap = std::max(maxCap, leastMaxCap);
  // The cast drops the fraction: a draw of 2.7 takes two cards, one of 0.6 takes none, and the
  // hand tries again in its next pass.
  return Deal(
      [&](int left) { return static_cast<int>(random.Range(minCap, std::min(maxCap, static_cast<float>(left)))); },
      random);
}

DeckOrder RandomShuffleCards(float minCap, float maxCap, Random& random) {
  const int start = std::max(static_cast<int>(minCap), 0);
  const int steps = static_cast<int>(std::max(maxCap, leastMaxCap));
  // With `minCap` 1 and `maxCap` 3, a full suit gives 1 to 3 cards. A high `start` may ask for
  // more than are left, which `TakeHand` cuts down.
  return Deal([&](int left) { return left == 0 ? 0 : random.Range(start, start + std::min(steps, left)); }, random);
}

DeckOrder GenerateShuffleCardV2(int shuffleCount, double probability, Random& random) {
  DeckOrder order(52);
  std::iota(order.begin(), order.end(), 0);
  // Without any round the deck stays sorted.
  for (int i = 0; i < shuffleCount; ++i) order = ShuffleWithParameters(order, 1 / probability, 0.5, random);
  return order;
}

DeckOrder ExchangeHands(const DeckOrder& order, Random& random) {
  std::array<int, 4> seats{0, 1, 2, 3};
  random.Shuffle(seats);
  DeckOrder exchanged(order.size());
  for (int seat = 0; seat < 4; ++seat) {
    const std::array<int, 13> from = PlacesOf(seats[seat]), to = PlacesOf(seat);
    for (std::size_t i = 0; i < to.size(); ++i) exchanged[to[i]] = order[from[i]];
  }
  return exchanged;
}

DeckOrder ExchangeSuits(DeckOrder order, Random& random) {
  std::array<int, 4> suits{0, 1, 2, 3};
  random.Shuffle(suits);
  // If suit 2 becomes suit 0, card 30 (2 * 13 + 4) becomes card 4.
  for (int& card : order) card = 13 * suits[card / 13] + card % 13;
  return order;
}

std::array<int, 13> HandOf(const DeckOrder& order, int seat) {
  std::array<int, 13> hand = PlacesOf(seat);
  for (int& place : hand) place = order[place];
  return hand;
}

int HandValue(const DeckOrder& order, int seat) {
  int value = 0;
  for (const int card : HandOf(order, seat)) value += Card::At(card).value;
  return value;
}

const PreparedDeal& PickDeal(std::span<const PreparedDeal> deals, std::span<const int> includeChances, Random& random) {
  std::vector<const PreparedDeal*> bag;
  for (const PreparedDeal& deal : deals) {
    if (includeChances.empty() || std::ranges::find(includeChances, deal.chance) != includeChances.end()) {
      // A deck goes into the bag `chance` times: with chances 3 and 1, the first is picked three
      // times in four. Zero or less adds nothing.
      bag.insert(bag.end(), std::max(deal.chance, 0), &deal);
    }
  }
  if (!bag.empty()) return *bag[random.Range(0, static_cast<int>(bag.size()))];
  if (deals.empty()) throw Error("No prepared deals to pick from");
  // Here all decks are equally likely, whatever their `chance`. The result refers to the caller's
  // own deck, not to a copy.
  return deals[random.Range(0, static_cast<int>(deals.size()))];
}

}  // namespace veloria::rules
