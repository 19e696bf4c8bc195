#pragma once

#include <vector>

#include "cosmetics/ShopInfo.h"

namespace veloria::cosmetics {

// Puts the cosmetics that come with the game, those of assets/cosmetics.json, into the catalogues; returns its borders.
std::vector<BorderInfo> FillCatalogues();

}  // namespace veloria::cosmetics
