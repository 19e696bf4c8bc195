#pragma once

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

// A prepared deal. `chance` is its weight, and the class that a map may limit its deals to.
struct PreparedDeal {
  int chance = 1;
  DeckOrder cardsIndex;
};

// Picks one by weight from those whose chance is included; from all when `includeChances` is empty or fits none.
const PreparedDeal& PickDeal(std::span<const PreparedDeal> deals, std::span<const int> includeChances, Random& random);

}  // namespace veloria::rules
