/*
 * Checks how the price of a gift follows from the coin packs on sale.
 */
#include "shop/giftcards/GiftCardPrices.h"

#include <gmock/gmock.h>

namespace veloria {
namespace {

TEST(GiftCardPricesTest, LargerGiftsTakeTheRateOfLargerPacks) {
  // Each pack has its price first: 10 per coin for 1000 coins, 8 for 5000.
  const std::vector<GiftCardPrices::Rate> packs = {{10000, 1000}, {40000, 5000}};
  struct Case {
    int amount, price, discount;
  };
  // 6000 coins cost 6000 * 8 = 48000 instead of 60000, hence 20 per cent off.
  for (const Case& c : {Case{500, 5000, 0}, {3000, 30000, 0}, {6000, 48000, 20}, {0, 0, 0}}) {
    const GiftCardPrices::Fee fee = GiftCardPrices::Of(packs, c.amount, 1);
    EXPECT_EQ(fee.price, c.price) << c.amount;
    EXPECT_EQ(fee.discount, c.discount) << c.amount;
  }
  // Packs with a zero price or amount are ignored.
  EXPECT_EQ(GiftCardPrices::Of({{145, 12000}, {0, 5}, {7, 0}}, 12000, 1).price, 145) << "no coin is lost by rounding";
  EXPECT_EQ(GiftCardPrices::Of({}, 5, 100).price, 500) << "nothing is for sale";
}

}  // namespace
}  // namespace veloria
