/*
 * Builds the carousel's cards from a template and places the advert among them. Init must run
 * before Renew, which finds the cards by the names they got there. The advert updates the
 * scroller's children whenever it appears or disappears.
 */
#include "cinema/carousel/PreviewModeHelper.h"

#include "ads/AdsManager.h"
#include "base/Log.h"
#include "cinema/carousel/CinemaSnapScroll.h"
#include "cinema/carousel/PreviewHelper.h"
#include "engine/Describe.h"

namespace veloria {

VELORIA_COMPONENT(AdsHelper)
VELORIA_COMPONENT(PreviewModeHelper)

void AdsHelper::OnEnable() { CinemaSnapScroll::instance->UpdateChildren(); }
// When the page closes, the carousel may be gone or hidden already, and is then left alone.
void AdsHelper::OnDisable() {
  if (CinemaSnapScroll::instance && CinemaSnapScroll::instance->IsShown()) CinemaSnapScroll::instance->UpdateChildren();
}

void PreviewModeHelper::Describe(Type& type) { VELORIA_FIELDS(PreviewModeHelper, card, cards, advert, scroll); }

void PreviewModeHelper::Init(const std::vector<CinemaFeed::Item>& items) {
  for (const CinemaFeed::Item& item : items) {
    Object& copy = Object::Copy(card->GetObject(), cards.Get());
    copy.name = "card" + std::to_string(item.id);
    copy.SetActive(true);
  }
  constexpr int place = 2;
  // The template goes to the end first. Moving it afterwards from a place before the advert would
  // shift the advert away from index 2.
  card->GetObject().MoveLast();
  advert->GetObject().SetSiblingIndex(place);
  scroll->UpdateChildren();
}

void PreviewModeHelper::Renew(const std::vector<CinemaFeed::Item>& items) {
  for (const CinemaFeed::Item& item : items) {
    cards->Get("card" + std::to_string(item.id)).Get<PreviewHelper>().Init(item);
  }
}

void PreviewModeHelper::NativeBannerAd() {
  AdsManager::RequestNativeAd({.ItemId = "cinema", .NativeAdView = advert->View()}, [self = Ref(this)] {
    log::Info("ShowBannerAd onImpression");
    if (self) self->advert->GetObject().SetActive(true);
  });
}

}  // namespace veloria
