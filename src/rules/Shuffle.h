#pragma once

#include <array>
#include <span>
#include <vector>

#include "base/Random.h"

namespace veloria::rules {

// An order of the 52 deck positions. The offline tables lay it out by seat: seat s gets 5s to 5s+4 first, then 20+4s to
// 23+4s, then 36+4s to 39+4s.
using DeckOrder = std::vector<int>;

// A deal that is evener than chance: hands seldom hold a very long suit. Each hand takes `minCap` to `maxCap` cards of
// a suit at a time, and gives back from its longest suits what it has above 13.
DeckOrder FillShuffleDeck(float minCap, float maxCap, Random& random);
// The same in whole numbers: a hand takes from `minCap` on, in less than `maxCap` steps more, and never a suit's last.
DeckOrder RandomShuffleCards(float minCap, float maxCap, Random& random);

// The deal that people make: the unshuffled deck after so many riffles, whose packets hold 1 / `probability` cards more
// than one on average.
DeckOrder GenerateShuffleCardV2(int shuffleCount, double probability, Random& random);

// The same deal with its four hands exchanged by lot. Those above leave to the last hand what the others didn't take.
DeckOrder ExchangeHands(const DeckOrder& order, Random& random);
// The same deal with its four suits exchanged by lot: nobody knows it again, and all hands are worth what they were.
DeckOrder ExchangeSuits(DeckOrder order, Random& random);

// The cards that a seat gets of an order, as they are dealt.
std::array<int, 13> HandOf(const DeckOrder& order, int seat);
// What they are worth: each its number, from 2 to 14 for an ace.
int HandValue(const DeckOrder& order, int seat);

// A prepared deal. `chance` is its weight, and the class that a map may limit its deals to.
struct PreparedDeal {
  int chance = 1;
  DeckOrder cardsIndex;
};

// Picks one by weight from those whose chance is included; from all when `includeChances` is empty or fits none.
const PreparedDeal& PickDeal(std::span<const PreparedDeal> deals, std::span<const int> includeChances, Random& random);

}  // namespace veloria::rules
