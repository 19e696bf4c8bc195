#pragma once

#include <vector>

#include "player/cosmetics/ShopInfo.h"

namespace veloria::cosmetics {

// Fills the catalogues with the avatars, cards, dice and souvenirs that are listed in assets/cosmetics.json. Returns
// the special borders for players' pictures, which the same file lists.
std::vector<BorderInfo> FillCatalogues();

}  // namespace veloria::cosmetics
