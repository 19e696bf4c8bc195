#pragma once

#include <vector>

#include "cosmetics/ShopInfo.h"

namespace veloria::cosmetics {

// Puts the cosmetics that come with the game, those of assets/cosmetics.json, into the catalogues, and returns the
// borders among them.
std::vector<BorderInfo> FillCatalogues();

}  // namespace veloria::cosmetics
