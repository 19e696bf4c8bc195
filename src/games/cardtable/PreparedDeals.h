#pragma once

#include "rules/Shuffle.h"

namespace veloria {

// The prepared card deals that new players get, read from assets/settings/OfflineShuffleCards.json.
const std::vector<rules::PreparedDeal>& PreparedDeals();
// Replaces all prepared deals by these, and saves them in the file.
void SavePreparedDeals(std::vector<rules::PreparedDeal> deals);

// Whether the next hand of an offline game is a prepared one: new players get them, and so do players with a lucky
// card.
bool HasPreparedDeal();
// Picks one of the prepared deals that the current map allows, and assigns the suits at random.
rules::DeckOrder PickPreparedDeal(Random& random);

}  // namespace veloria
