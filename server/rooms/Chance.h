#pragma once

#include <functional>

#include "rules/Shuffle.h"

namespace veloria::server {

// All random events at the tables, such as shuffling and dice, except for the choices of computer players.
struct Chance {
  // Shuffles the 52 cards: honestly or, with a `maxCap` above 0, so that the hands are as evenly strong as the table
  // wants them.
  std::function<rules::DeckOrder(float minCap, float maxCap)> deck;
  // Draws a random number from 0 up to, but not including, `count`, for example to choose who begins.
  std::function<int(int count)> lot;
  // A throw of the die. `sixPercent` above 0 is the chance of a six; otherwise the die is fair.
  std::function<int(int sixPercent)> dice;
};
Chance RealChance();

// Makes a random number generator with a random seed.
Random NewRandom();

}  // namespace veloria::server
