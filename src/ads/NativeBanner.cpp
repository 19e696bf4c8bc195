#include "ads/NativeBanner.h"

#include "ads/AdsManager.h"
#include "ads/SpecialOfferAds.h"
#include "economy/Economy.h"
#include "engine/Describe.h"
#include "engine/scene/SceneFiles.h"
#include "player/PresentGame.h"
#include "ui/UIManager.h"
#include "ui/scroll/SnapScrollHelper.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(NativeBanner)

void NativeBanner::Describe(Type& type) { VELORIA_FIELDS(NativeBanner, indexes, item, place, looks); }

void NativeBanner::OnEnable() {
  // Several game tables share one place for an advert. The table that is open now takes the place over.
  for (const int index : indexes) AdsManager::Instance->nativeBanner.at(static_cast<std::size_t>(index)) = this;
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
  // No adverts of this kind are shown during online games, or in a new player's first games.
  if (UIManager::instance->IsAtTable() && (PresentGame::IsOnline() || Economy::Level() == 1)) return;
  if (!ad_) {
    ad_ = Instantiate(looks, &*place).Get<SpecialOfferAds>();
    Object& card = ad_->GetObject();
    card.SetActive(false);
    // The last card in the list of maps announces future games, so the advert is put before it.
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
  // If the advert's place is a card in a list, the list must be told that its cards have changed.
  SnapScrollHelper* const list = place->FindAbove<SnapScrollHelper>();
  if (list && list->IsShown()) list->UpdateChildren();
}

}  // namespace veloria
