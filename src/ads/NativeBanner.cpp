#include "ads/NativeBanner.h"

#include "ads/AdsManager.h"
#include "ads/SpecialOfferAds.h"
#include "engine/Describe.h"
#include "engine/scene/SceneFiles.h"
#include "player/PresentGame.h"
#include "player/economy/Economy.h"
#include "ui/UIManager.h"
#include "ui/lists/scrolling/SnapScrollHelper.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(NativeBanner)

void NativeBanner::Describe(Type& type) { VELORIA_FIELDS(NativeBanner, indexes, item, place, looks); }

void NativeBanner::OnEnable() {
  // Each game has its own screen for the table, but all these screens share one entry in the list of places for
  // adverts. The screen that has just been opened takes this entry, so that new adverts appear there.
  for (const int index : indexes) AdsManager::instance->nativeBanner.at(static_cast<std::size_t>(index)) = this;
  if (!item.empty()) NativeBannerAd(item);
}

void NativeBanner::Hide() {
  isAwaited_ = false;
  Show(false);
}

void NativeBanner::NativeBannerAd(const std::string& adItemId) {
  Hide();
  if (!IsShown()) {
    item = adItemId;
    return;
  }
  // At a game table, no advert is shown during online games, nor while the player is still at level 1.
  if (UIManager::instance->IsAtTable() && (PresentGame::IsOnline() || Economy::Level() == 1)) return;
  if (!ad_) {
    ad_ = Instantiate(looks, &*place).Get<SpecialOfferAds>();
    Object& card = ad_->GetObject();
    card.SetActive(false);
    // In the list in which players choose a table, the last card announces future games. The advert is put before that
    // card.
    if (place->FindAbove<SnapScrollHelper>()) card.SetSiblingIndex(card.SiblingIndex() - 1);
    ad_->closed.Add(*this, [this] {
      Hide();
      AudioManager::instance->PlayBackAudioEffect(AudioManager::instance->back);
    });
  }
  isAwaited_ = true;
  AdsManager::RequestNativeAd({.ItemId = adItemId, .NativeAdView = ad_->View()}, [self = Ref(this)] {
    if (self && self->isAwaited_) self->Show(true);
  });
}

void NativeBanner::Show(bool isShown) {
  if (!ad_ || ad_->GetObject().IsActive() == isShown) return;
  ad_->GetObject().SetActive(isShown);
  // If the advert is a card in a scrolling list, the list has to count its cards again after the advert appears or
  // disappears.
  SnapScrollHelper* const list = place->FindAbove<SnapScrollHelper>();
  if (list && list->IsShown()) list->UpdateChildren();
}

}  // namespace veloria
