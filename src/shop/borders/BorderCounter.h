#pragma once

#include "cosmetics/ShopInfo.h"

namespace veloria {

class LegendaryBorderItem;

// Sells legendary borders. There are only so many copies of each, for all players together.
class BorderCounter {
 public:
  static constexpr int leastLevel = 100;  // of players who may have one

  // What a border costs now in one currency.
  static int PriceOf(const BorderInfo& border, bool isTicket);
  // The borders that are for sale, the dearest first.
  static std::vector<int> ForSale();

  // A price on a tile was tapped: shows what is sold, or puts it on when it is the player's already.
  static void ChoiceBorder(int index, bool isTicket);
  // Asks, and sells it.
  static void SelectBorder(int index, bool isTicket);
};

}  // namespace veloria
