#pragma once

#include <vector>

namespace veloria {

// What gift cards cost. Each kind of gift has the prices of its packs in the shop: the larger the amount, the cheaper.
class GiftCardPrices {
 public:
  // A pack whose price decides what a gift costs.
  struct Rate {
    int price = 0;
    int size = 0;
  };
  struct Fee {
    int price = 0;
    int discount = 0;  // in per cent, compared with the rate of the first pack
  };
  // The price of an amount; `standIn` is the price of one piece when no packs are sold.
  static Fee Of(const std::vector<Rate>& packs, int amount, int standIn);
};

}  // namespace veloria
