#pragma once

#include <functional>

#include "rules/Shuffle.h"

namespace veloria::server {

// The functions that decide all random events at the tables, except for the choices of computer players.
struct Chance {
  // Shuffles the 52 cards: honestly or, with a `maxCap` above 0, so that the hands are as evenly strong as the table
  // wants them.
  std::function<rules::DeckOrder(float minCap, float maxCap)> deck;
  // Draws a number from 0 up to, but not including, `count`: for who begins, and in which direction.
  std::function<int(int count)> lot;
  // A throw of the die. `sixPercent` above 0 is the chance of a six; otherwise the die is fair.
  std::function<int(int sixPercent)> dice;
};
Chance RealChance();

// Makes a random number generator that begins at a random place.
Random NewRandom();

}  // namespace veloria::server
