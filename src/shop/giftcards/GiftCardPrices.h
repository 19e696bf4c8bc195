#pragma once

#include <vector>

namespace veloria {

// Calculates what gift cards cost. The price of each kind of gift follows from the shop's packs: the larger the amount,
// the cheaper each piece.
class GiftCardPrices {
 public:
  // A pack of the shop from which the price of a gift is calculated.
  struct Rate {
    int price = 0;
    int size = 0;
  };
  struct Fee {
    int price = 0;
    int discount = 0;  // in percent, compared with the price per piece in the first pack
  };
  // The price of an amount. If the shop sells no packs, `standIn` is the price of one piece.
  static Fee Of(const std::vector<Rate>& packs, int amount, int standIn);
};

}  // namespace veloria
