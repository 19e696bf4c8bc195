#pragma once

#include <vector>

namespace veloria {

// Calculates the price of a gift card from the prices of the packs in the shop. The more coins, tickets or days the
// card contains, the cheaper each of them is.
class GiftCardPrices {
 public:
  // The price and the size of a pack in the shop, such as 1000 coins.
  struct Rate {
    int price = 0;
    int size = 0;
  };
  struct Fee {
    int price = 0;
    int discount = 0;  // how much less one coin, ticket or VIP day costs than in the shop's first pack, in percent
  };
  // The price of a gift with this amount. If the shop sells no such packs, `standIn` is the price of a single coin,
  // ticket or day.
  static Fee Of(const std::vector<Rate>& packs, int amount, int standIn);
};

}  // namespace veloria
