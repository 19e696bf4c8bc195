#pragma once

#include "cosmetics/ShopInfo.h"

namespace veloria {

class LegendaryBorderItem;

// Sells legendary borders. Of each there is a limited number of copies, for all players together.
class BorderCounter {
 public:
  static constexpr int leastLevel = 100;  // the lowest level at which a player can have a legendary border

  // The present price of a border in coins or in tickets.
  static int PriceOf(const BorderInfo& border, bool isTicket);
  // The borders that are for sale, the dearest first.
  static std::vector<int> ForSale();

  // A price on a tile was tapped: shows what is sold, or puts the border on when the player owns it.
  static void ChoiceBorder(int index, bool isTicket);
  // Sells the border, after a question.
  static void SelectBorder(int index, bool isTicket);
};

}  // namespace veloria
