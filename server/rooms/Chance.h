#pragma once

#include <functional>

#include "games/rules/Shuffle.h"

namespace veloria::server {

// All random events at the tables, such as shuffling and dice, except for the choices of computer players.
struct Chance {
  // Shuffles the 52 cards. If `maxCap` is above 0, the shuffle isn't purely random: the players' hands then differ in
  // strength only as much as the table's settings allow.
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
