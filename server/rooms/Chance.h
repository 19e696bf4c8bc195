#pragma once

#include <functional>

#include "rules/Shuffle.h"

namespace veloria::server {

// All that chance decides at the tables, but for the whims of the computer players.
struct Chance {
  // An order of the 52 cards: an honest one, or with a `maxCap` above 0 one as even as a table wants it.
  std::function<rules::DeckOrder(float minCap, float maxCap)> deck;
  // One of so many: who begins, and in which direction.
  std::function<int(int count)> lot;
  // A die; `sixPercent` above 0 is the chance of a six, else it is fair.
  std::function<int(int sixPercent)> dice;
};
Chance RealChance();

// A source of chance that begins anywhere.
Random NewRandom();

}  // namespace veloria::server
