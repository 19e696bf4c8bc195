/*
 * Turns a pull on the scroll view into a refresh: each scroll change sets the ring's fill, and the
 * end of a drag reads that fill to decide.
 */
#include "cinema/RefreshManager.h"

#include "cinema/CinemaManager.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/ui/ScrollRect.h"

namespace veloria {

VELORIA_COMPONENT(RefreshManager)

void RefreshManager::Describe(Type& type) { VELORIA_FIELDS(RefreshManager, ring, maxValue, scrollRect); }

void RefreshManager::Awake() {
  scrollRect->changed.Add(*this, [this](Vec2) { Refresh(); });
  scrollRect->onEndDrag.Add(*this, [this] { CheckRefresh(); });
}

void RefreshManager::Refresh() {
  // A pull makes y negative: -50 with a maxValue of 100 fills half the ring, and scrolling the
  // other way gives 0.
  ring->fillAmount = Clamp01(-scrollRect->content->AnchoredPosition().y / maxValue);
  constexpr float hardlyNoticed = 0.1f;
  ring->GetObject().Parent()->SetActive(ring->fillAmount > hardlyNoticed);
}

void RefreshManager::CheckRefresh() {
  constexpr float enough = 0.9f;
  if (ring->fillAmount >= enough) CinemaManager::instance->Refresh(true);
}

}  // namespace veloria
