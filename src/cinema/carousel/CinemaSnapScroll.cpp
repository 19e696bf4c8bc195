/*
 * Moves the carousel on by itself with an endless routine, and shades the cards by their size in
 * each frame.
 */
#include "cinema/carousel/CinemaSnapScroll.h"

#include "engine/Describe.h"
#include "engine/draw/Group.h"
#include "ui/lists/scrolling/SnapScrollManager.h"

namespace veloria {

VELORIA_COMPONENT(CinemaSnapScroll)

void CinemaSnapScroll::Describe(Type& type) {
  SnapScrollHelper::Describe(type);
  VELORIA_FIELDS(CinemaSnapScroll, autoSnapWait);
}

void CinemaSnapScroll::OnEnable() {
  if (SnapScrollManager::instance) SnapScrollManager::instance->lastActiveIndexes[index] = 0;
  Reopen();
  StartRoutine(Advance());
}

void CinemaSnapScroll::LateUpdate() {
  for (const Ref<Object>& card : children) {
    Object* const shade = card ? card->Find("shade") : nullptr;
    // Falls evenly from 1 at minSize to 0 at maxSize: with sizes 0.8 and 1, a card scaled to 0.9
    // gets 0.5.
    if (shade) shade->Get<Opacity>().value = (maxSize.x - card->LocalScale().x) / (maxSize.x - minSize.x);
  }
}

Routine CinemaSnapScroll::Advance() {
  constexpr bool autoSnap = true, hasDelay = true;
  for (std::size_t next = 1;; ++next) {
    co_await Seconds(autoSnapWait);
    if (children.empty() || scrollRect->IsDragged()) continue;
    // Wrapped only here because the number of cards can change during the wait: with 4 cards, 4
    // becomes 0.
    next %= children.size();
    if (children[next]) ScrollTo(children[next], autoSnap, hasDelay);
  }
}

}  // namespace veloria
