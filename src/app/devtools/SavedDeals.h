#pragma once

#include <vector>

#include "games/rules/Shuffle.h"

namespace veloria {

// The files in which deals of cards are saved: the main one, one for offline games, and one for the history of games.
enum class ShuffleCardType { Main, Offline, History };

struct ShuffledCard {
  int round = 0;
  rules::DeckOrder cardsIndex;
  int chance = 0;  // how likely this saved deal of cards is to be chosen, from 0 to 100
};

// Reads the saved deals of cards from a file in the data folder. If the file is missing, the list is empty, or has the
// game's built-in deals in the case of offline games. Throws Error if the file can't be read, or if a deal in it is
// wrong.
std::vector<ShuffledCard> ReadDeals(ShuffleCardType type);
void WriteDeals(ShuffleCardType type, const std::vector<ShuffledCard>& deals);

}  // namespace veloria
