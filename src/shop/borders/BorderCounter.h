#pragma once

#include "player/cosmetics/ShopInfo.h"

namespace veloria {

class LegendaryBorderItem;

// Sells legendary borders for the players' pictures. Of each border there is a limited number of copies, for all
// players together.
class BorderCounter {
 public:
  // The lowest level at which players can buy a legendary border, an ornamental frame around their profile picture.
  static constexpr int leastLevel = 100;

  // The present price of a border in coins or in tickets.
  static int PriceOf(const BorderInfo& border, bool isTicket);
  // The borders that are for sale, beginning with the most expensive one.
  static std::vector<int> ForSale();

  // Called when the player taps the price of a border in the shop. If they already own it, they wear it from now on;
  // otherwise a panel shows it.
  static void ChoiceBorder(int index, bool isTicket);
  // Asks the player whether they want to buy the border, and sells it to them if they agree.
  static void SelectBorder(int index, bool isTicket);
};

}  // namespace veloria
