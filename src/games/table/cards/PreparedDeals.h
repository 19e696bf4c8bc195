#pragma once

#include "games/rules/Shuffle.h"

namespace veloria {

// The prepared card deals that new players get, read from assets/settings/OfflineShuffleCards.json.
const std::vector<rules::PreparedDeal>& PreparedDeals();
// Replaces all prepared card deals by `deals`, and saves them in the file from which they are read.
void SavePreparedDeals(std::vector<rules::PreparedDeal> deals);

// Whether the cards of the next offline hand come from a prepared deal. That is so for new players, and for players who
// have used a lucky card.
bool HasPreparedDeal();
// Chooses a prepared card deal at random among those that are allowed at the table where the player sits, but none of
// the last eight: players recognize a hand that comes again, although its four suits are exchanged at random.
rules::DeckOrder PickPreparedDeal(Random& random);

}  // namespace veloria
