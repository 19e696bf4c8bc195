/*
 * Checks how a shop tile tells a border's lower price and its stock, and that a sold-out border
 * can't be chosen.
 */
#include "cosmetics/ShopInfo.h"
#include "engine/draw/Text.h"
#include "social/borders/LegendaryBorderItem.h"
#include "social/borders/PriceTag.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

class BordersTest : public MainScene {};

TEST_F(BordersTest, ALowerPriceIsToldInPerCent) {
  LegendaryBorderItem& tile = Instantiate("main/border-tile", &Ui().GetObject()).Get<LegendaryBorderItem>();
  BorderInfo& border = ShopInfo::instance->borderInfos.at(1);
  // A reduction of 200 from 1000 makes 20 %.
  border = {.index = 1, .price = 1000, .discount = 800, .itemCount = 3, .minCap = 5};
  tile.Init(1);
  EXPECT_EQ(tile.ticket->realPriceText->text, "20 %");
  EXPECT_EQ(tile.ticket->discountText->text, "1,000");
  EXPECT_EQ(tile.ticket->currentPriceText->text, "800");
  EXPECT_TRUE(tile.itemCount->IsActive());
  // No discount is shown for the same price, for a higher one, or for 995 of 1000, which is only
  // half a per cent.
  for (const int discount : {1000, 1200, 995}) {
    border.discount = discount;
    tile.Init(1);
    EXPECT_FALSE(tile.ticket->discountObj->IsActive()) << discount;
  }
  int choices = 0;
  // Counts only choices with tickets. The second attempt comes after the stock has fallen to 0, so
  // the count stays at 1.
  LegendaryBorderItem::choiceBorder = [&](auto&, bool isTicket) { choices += isTicket; };
  tile.SelectItemWithTicket();
  border.itemCount = 0;
  tile.SetItemCount();
  tile.SelectItemWithTicket();
  EXPECT_EQ(choices, 1);
  EXPECT_TRUE(tile.soldOut->IsActive());
  LegendaryBorderItem::choiceBorder = nullptr;
}

}  // namespace
}  // namespace veloria
