/*
 * Sets up a border tile with various prices and stock and checks what it shows and which taps
 * reach the shop.
 */
#include "engine/draw/Text.h"
#include "player/cosmetics/ShopInfo.h"
#include "shop/borders/LegendaryBorderItem.h"
#include "shop/borders/PriceTag.h"
#include "tests/MainScene.h"
#include "ui/doors/ShopDoor.h"

namespace veloria {
namespace {

class BordersTest : public MainScene {};

TEST_F(BordersTest, ALowerPriceIsToldInPerCent) {
  LegendaryBorderItem& tile = Instantiate("main/border-tile", &Ui().GetObject()).Get<LegendaryBorderItem>();
  BorderInfo& border = ShopInfo::instance->borderInfos.at(1);
  // The discount field is the reduced price, not the reduction: 800 instead of 1000 is 20 per cent
  // less.
  border = {.index = 1, .price = 1000, .discount = 800, .itemCount = 3, .minCap = 5};
  tile.Init(1);
  EXPECT_EQ(tile.ticket->realPriceText->text, "20 %");
  EXPECT_EQ(tile.ticket->discountText->text, "1,000");
  EXPECT_EQ(tile.ticket->currentPriceText->text, "800");
  EXPECT_TRUE(tile.itemCount->IsActive());
  // An equal or higher price is no reduction, and 995 saves only half a per cent, so the badge
  // must stay hidden.
  for (const int discount : {1000, 1200, 995}) {
    border.discount = discount;
    tile.Init(1);
    EXPECT_FALSE(tile.ticket->discountObj->IsActive()) << discount;
  }
  struct Shop final : ShopDoor {
    int choices = 0;
    void ChooseBorder(int, bool isTicket) override { choices += isTicket; }
  } shop;
  ShopDoor* const usual = std::exchange(ShopDoor::instance, &shop);
  tile.SelectItemWithTicket();
  border.itemCount = 0;
  tile.SetItemCount();
  tile.SelectItemWithTicket();
  // Only the first tap counts, because the second one came when the stock was 0.
  EXPECT_EQ(shop.choices, 1);
  EXPECT_TRUE(tile.soldOut->IsActive());
  ShopDoor::instance = usual;
}

}  // namespace
}  // namespace veloria
