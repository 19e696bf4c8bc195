#pragma once

#include <functional>

#include "rules/Shuffle.h"

namespace veloria::server {

// All random events at the tables, except for the choices of computer players.
struct Chance {
  // An order of the 52 cards: an honest one, or with a `maxCap` above 0 one as even as a table wants it.
  std::function<rules::DeckOrder(float minCap, float maxCap)> deck;
  // One of so many numbers: who begins, and in which direction.
  std::function<int(int count)> lot;
  // A throw of the die. `sixPercent` above 0 is the chance of a six; otherwise the die is fair.
  std::function<int(int sixPercent)> dice;
};
Chance RealChance();

// A random source with a random beginning.
Random NewRandom();

}  // namespace veloria::server
