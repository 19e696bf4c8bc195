/*
 * Pays each prize at once and undoubled, and hides the clans' advert object without requesting an
 * advert for it.
 */
#include "ads/VideoAddHelper.h"

namespace veloria {

VELORIA_COMPONENT(VideoAddHelper)

void VideoAddHelper::ShowPopupAds(int giftAmount, GiftType giftType, bool isGoldenSpinState) {
  SaveGift.Invoke(giftType, giftAmount);
}

// Has nothing to pay, because `ShowPopupAds` stores no prize.
void VideoAddHelper::PassOnKeptGift() {}

void VideoAddHelper::SetClansAds(Ref<Object> clansAdsObj) {
  clansAdsParent_ = clansAdsObj;
  if (clansAdsParent_) clansAdsParent_->SetActive(false);
}

void VideoAddHelper::ClansNativeBannerAd() {}

}  // namespace veloria
