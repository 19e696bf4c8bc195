#pragma once

#include <array>
#include <span>
#include <vector>

#include "base/Random.h"

namespace veloria::rules {

// The 52 cards of a deck in a shuffled order. In offline games each seat gets the cards at fixed positions: seat s gets
// 5s to 5s+4 first, then 20+4s to 23+4s, then 36+4s to 39+4s.
using DeckOrder = std::vector<int>;

// Shuffles a deck so that the suits are spread more evenly than by chance: a hand seldom holds a very long suit. Each
// hand takes `minCap` to `maxCap` cards of a suit at a time. What it has above 13 cards it gives back from its longest
// suits.
DeckOrder FillShuffleDeck(float minCap, float maxCap, Random& random);
// Shuffles like `FillShuffleDeck`, but with whole numbers: a hand takes at least `minCap` and fewer than `minCap` +
// `maxCap` cards of a suit at a time. If `minCap` is 0, it never takes the suit's last card.
DeckOrder RandomShuffleCards(float minCap, float maxCap, Random& random);

// Shuffles as people do, by riffling: the deck is cut into halves, from which small packets of cards fall in turn. This
// is done `shuffleCount` times. On average, a packet has 1 + 1 / `probability` cards.
DeckOrder GenerateShuffleCardV2(int shuffleCount, double probability, Random& random);

// Swaps the four hands of a deal at random. After `FillShuffleDeck` and `RandomShuffleCards` this is needed for a fair
// deal, because the last hand gets what the others didn't take.
DeckOrder ExchangeHands(const DeckOrder& order, Random& random);
// Swaps the four suits of a deal at random. Nobody recognizes the deal afterwards, but each hand stays as strong as it
// was.
DeckOrder ExchangeSuits(DeckOrder order, Random& random);

// The 13 cards that a seat gets when a deck with this order of cards is dealt.
std::array<int, 13> HandOf(const DeckOrder& order, int seat);
// How strong a seat's hand is: the sum of its cards' numbers, where an Ace counts 14.
int HandValue(const DeckOrder& order, int seat);

// A shuffled deck that was prepared beforehand. One with a higher `chance` is chosen more often. The settings of a
// table may also allow only the prepared decks with certain values of `chance`.
struct PreparedDeal {
  int chance = 1;
  DeckOrder cardsIndex;
};

// Chooses one of the prepared decks at random; those with a higher `chance` are chosen more often. Only decks whose
// `chance` is in `includeChances` take part. If there is no such deck, all do.
const PreparedDeal& PickDeal(std::span<const PreparedDeal> deals, std::span<const int> includeChances, Random& random);

}  // namespace veloria::rules
