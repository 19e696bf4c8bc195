#pragma once

#include "cosmetics/ShopInfo.h"

namespace veloria {

class LegendaryBorderItem;

// Sells legendary borders for the players' pictures. Of each border there is a limited number of copies, for all
// players together.
class BorderCounter {
 public:
  static constexpr int leastLevel = 100;  // the lowest level at which a player can have a legendary border

  // The present price of a border in coins or in tickets.
  static int PriceOf(const BorderInfo& border, bool isTicket);
  // The borders that are for sale, beginning with the most expensive one.
  static std::vector<int> ForSale();

  // Called when the player taps a border's price. Shows the border, or puts it on if the player owns it.
  static void ChoiceBorder(int index, bool isTicket);
  // Asks the player whether to buy the border, and then sells it.
  static void SelectBorder(int index, bool isTicket);
};

}  // namespace veloria
