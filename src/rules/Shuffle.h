#pragma once

#include <array>
#include <span>
#include <vector>

#include "base/Random.h"

namespace veloria::rules {

// A shuffled order of the deck's 52 cards. At offline tables it is divided by seat: seat s gets the positions 5s to
// 5s+4 first, then 20+4s to 23+4s, then 36+4s to 39+4s.
using DeckOrder = std::vector<int>;

// Deals more evenly than chance would: a hand seldom holds a very long suit. Each hand takes `minCap` to `maxCap` cards
// of a suit at a time, and gives back from its longest suits what it has above 13 cards.
DeckOrder FillShuffleDeck(float minCap, float maxCap, Random& random);
// Deals as `FillShuffleDeck` does, but in whole numbers: a hand takes from a suit at least `minCap` and fewer than
// `minCap` + `maxCap` cards at a time. If `minCap` is 0, it never takes the suit's last card.
DeckOrder RandomShuffleCards(float minCap, float maxCap, Random& random);

// Deals as people do: riffles the unshuffled deck `shuffleCount` times. A riffle's packets hold, on average, one card
// and 1 / `probability` more.
DeckOrder GenerateShuffleCardV2(int shuffleCount, double probability, Random& random);

// Swaps the four hands of a deal at random. After `FillShuffleDeck` and `RandomShuffleCards` this is needed for a fair
// deal, because the last hand gets what the others didn't take.
DeckOrder ExchangeHands(const DeckOrder& order, Random& random);
// Swaps the four suits of a deal at random. Nobody recognizes the deal afterwards, but every hand is worth what it was.
DeckOrder ExchangeSuits(DeckOrder order, Random& random);

// The cards that a seat gets from a deck in this order.
std::array<int, 13> HandOf(const DeckOrder& order, int seat);
// The value of a seat's hand: the sum of its cards' numbers, from 2 to 14 for an Ace.
int HandValue(const DeckOrder& order, int seat);

// A deal that was designed beforehand. `chance` is both its weight when one is picked and the class to which a map may
// limit its deals.
struct PreparedDeal {
  int chance = 1;
  DeckOrder cardsIndex;
};

// Picks a deal by weight from those whose chance is among `includeChances`. If that list is empty or fits no deal, all
// deals take part.
const PreparedDeal& PickDeal(std::span<const PreparedDeal> deals, std::span<const int> includeChances, Random& random);

}  // namespace veloria::rules
