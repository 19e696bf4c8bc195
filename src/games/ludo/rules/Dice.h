#pragma once

#include <vector>

#include "base/Random.h"

namespace veloria::rules::ludo {

// Rolls a die that shows a six with a chance of `chancePercent` in a hundred. The other five values share the rest;
// what can't be shared evenly goes to the low ones.
int GenerateANormalDice(int chancePercent, Random& random);

// Rolls two dice. With `startDice`, for the roll that decides who begins, they are never equal; with `cheat` they
// always are. Otherwise a `doubleDiceChance` above 0 is the chance, in a hundred, of two equal dice; at 0 the dice fall
// freely. Two equal dice are returned as four.
std::vector<int> RollRandomDices(bool startDice, bool cheat, int doubleDiceChance, Random& random);

// Rolls a die that can show any value except `excludeNumber`. With 0 every value is possible.
int GetRandomDice(int excludeNumber, Random& random);

}  // namespace veloria::rules::ludo
