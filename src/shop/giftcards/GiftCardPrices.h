#pragma once

#include <vector>

namespace veloria {

// What gift cards cost. Each kind of gift is paid as its packs in the shop are: the larger the amount, the cheaper.
class GiftCardPrices {
 public:
  // A pack by which a gift is priced.
  struct Rate {
    int price = 0;
    int size = 0;
  };
  struct Fee {
    int price = 0;
    int discount = 0;  // per cent below the rate of the first pack
  };
  // The price of an amount; `standIn` is the price of one where nothing is sold.
  static Fee Of(const std::vector<Rate>& packs, int amount, int standIn);
};

}  // namespace veloria
