/*
 * Gathers the strip's active children when enabled, then rescales them by their positions in each
 * late update.
 */
#include "lists/scrolling/ScaleScrollerItem.h"

namespace veloria {

VELORIA_COMPONENT(ScaleScrollerItem)

void ScaleScrollerItem::Describe(Type& type) {
  type.Field("scaleType", &ScaleScrollerItem::scaleType);
  type.Field("scale", &ScaleScrollerItem::scale);
  type.Field("middleObj", &ScaleScrollerItem::middleObj);
  type.Field("maxDistance", &ScaleScrollerItem::maxDistance);
  type.Field("scroller", &ScaleScrollerItem::scroller);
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
    // An item may have gone since the list was gathered.
    if (!item) continue;
    const Vec3 way = middle - item->Position();
    const float distance = std::abs(scaleType == ScaleType::Horizontal ? way.x : way.y);
    // With a `maxDistance` of 40, an item 10 away gets 1 - 10 / 40 = 0.75 of `scale`.
    item->SetLocalScale(scale * (1 - distance / maxDistance));
  }
}

}  // namespace veloria
