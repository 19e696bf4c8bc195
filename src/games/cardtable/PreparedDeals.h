#pragma once

#include "rules/Shuffle.h"

namespace veloria {

// The deals that new players get, from assets/settings/OfflineShuffleCards.json.
const std::vector<rules::PreparedDeal>& PreparedDeals();
// Puts others in their place, also in the file.
void SavePreparedDeals(std::vector<rules::PreparedDeal> deals);

// Whether the next hand at home is one of them: those of new players are, and of those who brought their luck.
bool HasPreparedDeal();
// One of those that the present map allows, in suits by lot.
rules::DeckOrder PickPreparedDeal(Random& random);

}  // namespace veloria
