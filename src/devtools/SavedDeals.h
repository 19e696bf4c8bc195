#pragma once

#include <vector>

#include "rules/Shuffle.h"

namespace veloria {

// What a file of deals is for.
enum class ShuffleCardType { Main, Offline, History };

struct ShuffledCard {
  int round = 0;
  rules::DeckOrder cardsIndex;
  int chance = 0;  // its weight in percent
};

// The deals of one file in the data folder. Without it there are none, but those that the games at home have. Throws
// Error when it can't be read, or when a deal in it isn't one.
std::vector<ShuffledCard> ReadDeals(ShuffleCardType type);
void WriteDeals(ShuffleCardType type, const std::vector<ShuffledCard>& deals);

}  // namespace veloria
