/*
 * Collects the active children of `scroller` when the component is enabled, and scales them in
 * each LateUpdate by their distance from `middleObj`. Children that are added or activated later
 * keep their scale until the component is enabled again.
 */
#include "ui/lists/scrolling/ScaleScrollerItem.h"

#include "engine/Describe.h"

namespace veloria {

VELORIA_COMPONENT(ScaleScrollerItem)

void ScaleScrollerItem::Describe(Type& type) {
  VELORIA_FIELDS(ScaleScrollerItem, scaleType, scale, middleObj, maxDistance, scroller);
}

void ScaleScrollerItem::OnEnable() {
  scrollItems.clear();
  for (Object* child : scroller->Children()) {
    if (child->IsActive()) scrollItems.emplace_back(*child);
  }
}

void ScaleScrollerItem::LateUpdate() {
  const Vec3 middle = middleObj->Position();
  for (const Ref<Object>& item : scrollItems) {
    if (!item) continue;
    const Vec3 way = middle - item->Position();
    const float distance = std::abs(scaleType == ScaleType::Horizontal ? way.x : way.y);
    // With a `maxDistance` of 40, an item 10 away gets 0.75 of `scale`.
    item->SetLocalScale(scale * (1 - distance / maxDistance));
  }
}

}  // namespace veloria
