/*
 * Offers to give back a game's entry fee in exchange for a number of video adverts. Open fills the
 * popup and creates the record of the fee; each press of its button runs WatchFilm, and each
 * reward raises the count and redraws the popup until Pay credits the fee and closes it.
 */
#include "ads/RefundOffer.h"

#include "ads/AdsManager.h"
#include "base/Numbers.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "player/economy/Economy.h"
#include "player/economy/ProfileUpload.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "ui/popups/PopupManager.h"

namespace veloria {

// Shared by the popup's callback and the callbacks of running adverts, so it lives as long as one
// of them holds it. Open fills the first four fields by position, so their order matters. Each
// call of Open starts again with no adverts watched.
struct RefundOffer::Fee {
  // The occasion for which video adverts are requested: the refund of an entry fee, online or offline.
  std::string item;
  int pay = 0;
  bool isCoins = false;
  int needed = 0;  // how many video adverts the player must watch to get their entry fee back
  int watched = 0;
};

void RefundOffer::Open(int pay, int films, bool isOnline, bool isCoinFee) {
  const auto fee = std::make_shared<Fee>(isOnline ? "refund_online_map" : "refund_offline_map", pay, isCoinFee, films);
  Object& popup = *PopupManager::instance->mapRefundPopupObj;
  popup.Get("currency").Get<Image>().picture = Picture::Named(isCoinFee ? "icons/coin" : "icons/ticket");
  popup.Get("fee").Get<Text>().text = FormatInteger(pay);
  const std::string count = std::to_string(films);
  popup.Get("words").Get<Translation>().Set(
      {.fa = films == 1 ? "این بار نشد! یک ویدیوی کوتاه ببینید\nتا ورودی این بازی به شما برگردد."
                        : "این بار نشد! " + count + " ویدیوی کوتاه ببینید\nتا ورودی این بازی به شما برگردد.",
       .en = films == 1 ? "Not this time! Watch a short video\nand get this game's fee back."
                        : "Not this time! Watch " + count + " short videos\nand get this game's fee back."});
  Show(*fee);
  PopupManager::instance->OpenMapRefundPopup([fee](bool isWanted) {
    if (isWanted) return WatchFilm(fee);
    PopupManager::instance->CloseMapRefundPopup();
  });
}

void RefundOffer::Show(const Fee& fee) {
  PopupManager& popups = *PopupManager::instance;
  popups.mapRefundAdCounterText->text = std::to_string(fee.watched) + " / " + std::to_string(fee.needed);
  // Highlights the video advert that the player has to watch next.
  Object& popup = *popups.mapRefundPopupObj;
  // With three adverts needed, the first picture is lit at 0 and 1 watched, and the last one at 2.
  // With one needed, the last picture is hidden and the first stays lit.
  const bool isLast = fee.watched + 1 >= fee.needed;
  popup.Get("lastFilm").SetActive(fee.needed > 1);
  popup.Get("firstFilm/lit").SetActive(!isLast || fee.needed == 1);
  popup.Get("lastFilm/lit").SetActive(isLast);
}

void RefundOffer::WatchFilm(std::shared_ptr<Fee> fee) {
  const AdRequestInfo film{.ItemId = fee->item, .ProviderTypes = {{AdProviderType::GoogleAdmob}}};
  const auto onReward = [fee] {
    ++fee->watched;
    Show(*fee);
    // The count only grows, so this equality holds once and the fee is paid once. It needs at
    // least one advert to be asked for.
    if (fee->watched == fee->needed) Pay(*fee);
  };
  // A skipped or failed advert leaves count and popup as they are, so the player can press the
  // button again.
  AdsManager::RequestVideoAd(film, onReward, AdsManager::TellOfNoReward);
}

void RefundOffer::Pay(const Fee& fee) {
  constexpr const char* source = "AdRefund";
  const auto amount = static_cast<float>(fee.pay);
  if (fee.isCoins) {
    Economy::IncreaseCoin(fee.pay, source);
  } else {
    Economy::IncreaseTicket(amount, source);
  }
  GameAnalyticsUtil::NewResourceEvent(FlowType::Source,
                                      fee.isCoins ? GameAnalyticsCurrencyType::Coin : GameAnalyticsCurrencyType::Ticket,
                                      amount, "Refund", source);
  // Comes after the balance has changed, so that the refund is part of what is saved.
  ProfileUpload::SaveOnline();
  PopupManager::instance->CloseMapRefundPopup();
}

}  // namespace veloria
