#pragma once

#include "engine/Component.h"

namespace veloria {

// Scales the items of a scrolling strip: the nearer an item is to the object `middleObj`, the larger it is.
class ScaleScrollerItem : public Component {
 public:
  enum class ScaleType { None, Vertical, Horizontal };

  // Whether the size of an item on the strip depends on its vertical or its horizontal distance from the object
  // `middleObj`. None means the same as Vertical.
  ScaleType scaleType = ScaleType::None;
  // The scale of an item that lies exactly at the object `middleObj`, where items are largest.
  Vec3 scale{1, 1, 1};
  Ref<Object> middleObj;
  float maxDistance = 40;  // the distance from `middleObj` at which an item has shrunk to nothing
  Ref<Object> scroller;    // the object whose visible children are the items of the scrolling strip
  std::vector<Ref<Object>> scrollItems;

  // Looks for the strip's items again, after some were added or removed.
  void OnEnable() override;
  void LateUpdate() override;
  static void Describe(Type& type);
};
constexpr auto EnumNames(ScaleScrollerItem::ScaleType) { return std::array{"None", "Vertical", "Horizontal"}; }

}  // namespace veloria
