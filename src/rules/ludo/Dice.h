#pragma once

#include <vector>

#include "base/Random.h"

namespace veloria::rules::ludo {

// One die that shows a six with this chance in a hundred. The other values share the rest evenly, the low ones first.
int GenerateANormalDice(int chancePercent, Random& random);

// Rolls of two dice. To see who starts they differ; a cheat rolls a double. Otherwise a chance above 0 in a hundred
// decides whether it is a double; without one the dice fall freely. A double counts as four dice, but not at the start.
std::vector<int> RollRandomDices(bool startDice, bool cheat, int doubleDiceChance, Random& random);

// Any value but this one; 0 leaves none out.
int GetRandomDice(int excludeNumber, Random& random);

}  // namespace veloria::rules::ludo
