#pragma once

#include "rules/Shuffle.h"

namespace veloria {

// The deals that new players get, from assets/settings/OfflineShuffleCards.json.
const std::vector<rules::PreparedDeal>& PreparedDeals();

}  // namespace veloria
