/*
 * Offers more coins after a won game in return for an advert. Each result that GameEndPanel::shown
 * reports stores the fee and the prize, decides whether the button is visible and renews its
 * words. A tap runs DoubleGiftReward, which pays only in the callback for a watched advert.
 */
#include "social/gifts/DoubleGift.h"

#include "ads/AdsManager.h"
#include "base/Numbers.h"
#include "engine/Describe.h"
#include "engine/ui/Button.h"
#include "engine/ui/Translation.h"
#include "games/table/GameEndPanel.h"
#include "shop/checkout/Checkout.h"
#include "social/gifts/GiftManager.h"

namespace veloria {

VELORIA_COMPONENT(DoubleGift)

void DoubleGift::Describe(Type& type) { VELORIA_OPERATIONS(DoubleGift, DoubleGiftReward); }

void DoubleGift::Awake() {
  GameEndPanel::shown.Add(*this, [this](const models::GameResultData& result) {
    const bool isHome = result.players.empty();
    fee_ = result.room.roomFee;
    reward_ = result.coins;
    const int bonus = GiftManager::UltraGiftValue(fee_, reward_);
    // A bonus of 0 hides the button even after a win, for example if the bonus follows the entry
    // fee and the table was free.
    const bool isOffered = isHome && result.outcome == models::GameOutcome::Won && bonus > 0;
    GetObject().SetActive(isOffered && AdsManager::instance->doubleGift);
    const std::string coins = FormatInteger(bonus);
    ShowWords({.fa = "با یک ویدیو " + coins + " سکهٔ دیگر", .en = coins + " more coins for a video"}, true);
  });
}

void DoubleGift::ShowWords(const Words& words, bool isOffer) {
  GetObject().Get("label").Get<Translation>().Set(words);
  GetObject().Get<Button>().interactable = isOffer;
}

void DoubleGift::DoubleGiftReward() {
  if (!Checkout::CheckBalanceLimits({.bringsCoins = GiftManager::UltraGiftValue(fee_, reward_)})) return;
  AdsManager::RequestVideoAd(
      {.ItemId = "double_gift"},
      [this, fee = fee_, reward = reward_] {
        // Uses the fee and prize copied at the tap, since another result could overwrite the
        // members while the advert plays.
        GiftManager::instance->UltraGift(fee, reward);
        const std::string coins = FormatInteger(GiftManager::UltraGiftValue(fee, reward));
        ShowWords({.fa = coins + " سکهٔ دیگر گرفتید!", .en = coins + " more coins are yours!"}, false);
      },
      AdsManager::TellOfNoReward);
}

}  // namespace veloria
