#pragma once

#include "rules/Shuffle.h"

namespace veloria {

// The deals that new players get, from assets/settings/OfflineShuffleCards.json.
const std::vector<rules::PreparedDeal>& PreparedDeals();
// Replaces all prepared deals by these, also in the file.
void SavePreparedDeals(std::vector<rules::PreparedDeal> deals);

// Whether the next hand of an offline game is a prepared one: new players get them, and so do players with a lucky
// card.
bool HasPreparedDeal();
// Draws one of the deals that the present map allows, and the suits for it.
rules::DeckOrder PickPreparedDeal(Random& random);

}  // namespace veloria
