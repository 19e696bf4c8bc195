/*
 * Sells a souvenir for another player through the trade "send_souvenir", whose steps are
 * registered at the start. BuyAndSendSouvenir checks that the player can pay and packs the
 * purchase into a Json record, from which the steps of the trade read everything they need, so the
 * keys must match in both places. At the end the player is told the result, and the shop is
 * closed, left open or loaded anew.
 */
#include "social/souvenirs/SouvenirGifts.h"

#include "base/AtStart.h"
#include "player/economy/CataloguePrice.h"
#include "player/economy/ProfileUpload.h"
#include "player/economy/Trades.h"
#include "services/backend/Social.h"
#include "social/souvenirs/SouvenirPanelUIHelper.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

namespace {

// Rebuilds the price from the record, so that paying, reporting and giving back all work with the
// same amount and currency.
CataloguePrice PriceOf(const Json& gift) {
  return {static_cast<SouvenirPriceType>(gift["price_type"].As<int>()), gift["price"].As<int>()};
}

VELORIA_AT_START {
  Trades::Register(
      "send_souvenir",
      {.ask =
           [](const Json& gift, const std::string& key, const Post::Callback& onDone, const Post::Callback& onError) {
             Social::SendSouvenir(gift["receiver"].As<std::string>(), gift["id"].As<int>(), gift["price"].As<int>(),
                                  PriceOf(gift).type, gift["anonymous"].As<bool>(), onDone, onError, key);
           },
       .pay = [](const Json& gift) { PriceOf(gift).Pay("BuySouvenir_" + gift["id"].As<std::string>()); },
       .done =
           [](const Json& gift, const std::string&) {
             PriceOf(gift).Report("Buy_" + gift["id"].As<std::string>());
             ProfileUpload::SaveOnline();
           },
       .refused =
           [](const Json& gift) {
             PriceOf(gift).GiveBack();
             TellOfReturn();
           }});
}

}  // namespace

void SouvenirGifts::BuyAndSendSouvenir(const std::string& receiverId, const AssetBundlePack::Souvenir& souvenir,
                                       bool isAnonymous) {
  // A tap does nothing while the loading panel is open, so that an impatient second tap doesn't
  // begin another purchase.
  if (UIManager::instance->loadingPanel->IsActive() ||
      !CataloguePrice{souvenir.priceType, souvenir.price}.CheckCanPay()) {
    return;
  }
  const Json gift = Json::Record{{"receiver", receiverId},
                                 {"id", souvenir.id},
                                 {"price", souvenir.price},
                                 {"price_type", static_cast<int>(souvenir.priceType)},
                                 {"anonymous", isAnonymous}};
  const auto tell = [](Trades::State state, const std::string& word) {
    // Handled apart from other refusals, because the numbers of copies in the open shop are now
    // out of date.
    if (state == Trades::State::Refused && word == "sold_out") {
      Tell({.fa = "آخرین نسخهٔ این یادگاری همین حالا فروخته شد",
            .en = "The last copy of this souvenir has just been sold"});
      return SouvenirPanelUIHelper::Renew();
    }
    // The general message is only shown if TellIfGone returns false. The shop stays open either
    // way.
    if (state == Trades::State::Refused) return TellIfGone(word) ? void() : TellOfFailure();
    // From here on the trade is either done or still waiting for its answer. The windows close in
    // both cases, and only the message differs.
    SouvenirPanelUIHelper::Close();
    if (state == Trades::State::Done) {
      Tell({.fa = "یادگاری با موفقیت ارسال شد!", .en = "Souvenir sent successfully!"});
    } else {
      Tell({.fa = "ارتباط ضعیف است. یادگاری شما به‌زودی می‌رسد.",
            .en = "The connection is weak. Your souvenir will arrive soon."});
    }
  };
  Trades::Make("send_souvenir", gift, WhileLoading(tell));
}

void SouvenirGifts::TellStory(const AssetBundlePack::Souvenir& souvenir) {
  // Both texts must exist, so a souvenir described in just one language shows nothing.
  if (souvenir.description.en.empty() || souvenir.description.fa.empty()) return;
  Tell(souvenir.description);
}

}  // namespace veloria
