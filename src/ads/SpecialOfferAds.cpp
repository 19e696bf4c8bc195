/*
 * Fills an ad request with the screen objects that make up an advert, and hides the advert when
 * the language changes.
 */
#include "ads/SpecialOfferAds.h"

#include "engine/Describe.h"
#include "ui/language/LanguageManager.h"

namespace veloria {

VELORIA_COMPONENT(SpecialOfferAds)

void SpecialOfferAds::Describe(Type& type) {
  VELORIA_OPTIONAL_FIELDS(SpecialOfferAds, adsIcon, adsBanner, adsTitle, adsDescription, adsAdvertiser, btn);
  VELORIA_OPERATIONS(SpecialOfferAds, Close);
}

void SpecialOfferAds::Awake() {
  LanguageManager::SetLan().Add(*this, [this] { GetObject().SetActive(false); });
}

// A missing part is handed on as an empty reference, so whoever fills the view has to expect gaps.
NativeAdView SpecialOfferAds::View() const {
  return {.AdvertiserText = adsAdvertiser,
          .CtaButton = btn,
          .TitleText = adsTitle,
          .IconImage = adsIcon,
          .DescriptionText = adsDescription,
          .BannerImage = adsBanner};
}

}  // namespace veloria
