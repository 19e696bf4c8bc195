/*
 * Chooses which borders the shop offers and takes one of them through its purchase. ChoiceBorder
 * opens UIPrestige for a border the player doesn't own, and the button there leads back to
 * SelectBorder. That hands FindBorder and GiveBorder to Checkout::Sell, which calls FindBorder
 * before and after the player's consent, takes the payment, and then calls GiveBorder. They share
 * the list in ShopInfo, where GiveBorder lowers the number of copies itself.
 */
#include "shop/borders/BorderCounter.h"

#include <algorithm>

#include "base/AtStart.h"
#include "base/FindBy.h"
#include "base/Json.h"
#include "games/progression/ExpManager.h"
#include "player/cosmetics/AvatarUtil.h"
#include "player/economy/Trades.h"
#include "player/economy/VerificationManager.h"
#include "player/economy/VipManager.h"
#include "rewards/GiftPanelUIHelper.h"
#include "services/backend/Social.h"
#include "shop/ShopManager.h"
#include "shop/borders/UIPrestige.h"
#include "shop/checkout/Checkout.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

namespace {

// Tells the back end that a copy of a border was sold. The back end counts the sales to all players, and the next
// configuration tells how many copies are left.
VELORIA_AT_START {
  Trades::Register("border copy", {.ask = [](const Json& border, const std::string& key, const Post::Callback& onDone,
                                             const Post::Callback& onError) {
                     Social::UpdateGameDataCounter("border_info", border["index"].As<std::string>(), onDone, onError,
                                                   key);
                   }});
}

// Points into the list of ShopInfo, so a change made through it changes the shop's own data. Null
// if no border has this index.
BorderInfo* BorderOf(int index) { return FindBy(ShopInfo::instance->borderInfos, &BorderInfo::index, index); }

std::optional<Sale> FindBorder(int index, bool isTicket) {
  const BorderInfo* border = BorderOf(index);
  // No sale and no message if the border is unknown, already owned or sold out.
  if (!border || border->bought || border->itemCount < 1) return std::nullopt;
  const int price = BorderCounter::PriceOf(*border, isTicket);
  // The price goes into one currency and the other stays 0, so Checkout::Pay takes either coins or
  // tickets.
  const Sale sale{
      .title = {.fa = "قاب", .en = "Border"},
      .picture = BorderUtil::GetLegendaryBorderSprite(index),
      .coins = isTicket ? 0 : price,
      .tickets = isTicket ? price : 0,
      .sink = "Border_" + std::to_string(index),
      .question = {.fa = "آیا از خرید این قاب مطمئن هستید؟", .en = "Are you sure you want to buy this border?"}};
  if (!Checkout::CheckCanPay(sale.coins, sale.tickets)) {
    // The player can't pay for the border. Closes the panel that shows it, because another window tells the player what
    // is missing and leads to the shop.
    UIPrestige::Close();
    return std::nullopt;
  }
  if (Economy::Level() >= BorderCounter::leastLevel) return sale;
  Tell({.fa = "برای خرید قاب باید دست‌کم در سطح " +
              std::to_string(BorderCounter::leastLevel) + " باشید",
        .en = "Your level is too low"});
  return std::nullopt;
}

bool GiveBorder(int index, bool isTicket) {
  // The border must exist. Checkout::Sell ensures this by calling FindBorder just before the
  // payment.
  BorderInfo& border = *BorderOf(index);
  const int price = BorderCounter::PriceOf(border, isTicket);
  std::vector<GiftPanelReward> rewards = {{GiftRewardType::border, std::to_string(index)}};
  if (border.vipBonus > 0) {
    VipManager::ActivateVip(border.vipBonus, VipType::Plus, true);
    rewards.push_back({GiftRewardType::vip, std::to_string(border.vipBonus)});
  }
  if (border.verificationTime > 0) {
    VerificationManager::SetVerification(border.verificationTime, false);
    rewards.push_back({GiftRewardType::green_verification, std::to_string(border.verificationTime)});
  }
  ShopManager::GivePoints(border.tournamentPointAmount, "Shop_LegendaryBorder");
  // Lowers the player's own copy of the count, so that the shop is right before the next
  // configuration arrives. The trade below reports the sale to the back end.
  border.itemCount = std::max(border.itemCount - 1, 0);
  Trades::Make("border copy", Json::Record{{"index", index}});
  if (!isTicket) Social::AddClientResource("BorderCoin_" + std::to_string(index) + "_" + std::to_string(price));
  ShopInfo::instance->GrantBorder(index);
  // Saved after both the count and the ownership have changed, so that both are stored.
  ShopInfo::instance->SaveShopData();
  PlaySound(AudioManager::instance->buyItem);
  GiftPanelUIHelper::Init(rewards, congratulations);
  ExpManager::instance->ShowNewBorder();
  // Checkout::Sell needs this result: without it, the coins and tickets are put back.
  return true;
}

}  // namespace

int BorderCounter::PriceOf(const BorderInfo& border, bool isTicket) {
  const int price = isTicket ? border.price : border.coinPrice;
  const int discount = isTicket ? border.discount : border.coinDiscount;
  // The discount is the reduced price itself, not the amount taken off. With a price of 500, a
  // discount of 400 gives 400, while 0 or 600 leaves 500.
  return discount > 0 && discount < price ? discount : price;
}

std::vector<int> BorderCounter::ForSale() {
  std::vector<const BorderInfo*> borders;
  for (const BorderInfo& border : ShopInfo::instance->borderInfos) {
    // The ticket price decides here, even for a border that also has a price in coins. Borders
    // that are sold out stay in the list, and their tiles show that.
    if (!border.bought && border.canShow && border.price >= 1) borders.push_back(&border);
  }
  std::ranges::stable_sort(borders, {}, &BorderInfo::price);
  std::vector<int> indexes;
  // Inserting at the front turns the rising order around: 100, 200, 300 becomes 300, 200, 100.
  // Borders with equal prices end up in the reverse of their order in ShopInfo.
  for (const BorderInfo* border : borders) indexes.insert(indexes.begin(), border->index);
  return indexes;
}

void BorderCounter::ChoiceBorder(int index, bool isTicket) {
  const BorderInfo* border = BorderOf(index);
  if (!border) return;
  if (!border->bought) return UIPrestige::Open(*border, isTicket);
  ShopInfo::instance->SelectBorder(index);
  ShopInfo::instance->SaveShopData();
  PlaySound(AudioManager::instance->selectItem);
}

void BorderCounter::SelectBorder(int index, bool isTicket) {
  // The lambdas copy the index and the currency, because Checkout keeps them until the player has
  // answered.
  Checkout::Sell([=] { return FindBorder(index, isTicket); }, [=] { return GiveBorder(index, isTicket); });
  // Closes the panel that shows the border, because the following question "Do you want to buy it?" shows the border,
  // too.
  if (Economy::Level() >= leastLevel) UIPrestige::Close();
}

}  // namespace veloria
