#pragma once

#include <vector>

#include "rules/Shuffle.h"

namespace veloria {

// What the saved deals of cards in a file are used for.
enum class ShuffleCardType { Main, Offline, History };

struct ShuffledCard {
  int round = 0;
  rules::DeckOrder cardsIndex;
  int chance = 0;  // how often this deal of cards is chosen, as a weight in percent
};

// Reads the deals in a file of the data folder. Without that file there are none, except for offline games, which have
// deals of their own. Throws Error if the file can't be read, or if a deal in it is wrong.
std::vector<ShuffledCard> ReadDeals(ShuffleCardType type);
void WriteDeals(ShuffleCardType type, const std::vector<ShuffledCard>& deals);

}  // namespace veloria
