#pragma once

#include "engine/Component.h"

namespace veloria {

// Scales the items of a scrolling strip: the nearer an item is to a reference point, the larger it is.
class ScaleScrollerItem : public Component {
 public:
  enum class ScaleType { None, Vertical, Horizontal };

  ScaleType scaleType = ScaleType::None;  // the axis on which the distance is measured; None counts as Vertical
  Vec3 scale{1, 1, 1};                    // the scale at the reference point
  Ref<Object> middleObj;
  float maxDistance = 40;  // the distance at which an item's scale reaches 0; beyond it the scale is negative
  Ref<Object> scroller;    // the object whose visible children are the strip's items
  std::vector<Ref<Object>> scrollItems;

  // Looks for the strip's items again, after some were added or removed.
  void OnEnable() override;
  void LateUpdate() override;
  static void Describe(Type& type);
};
constexpr auto EnumNames(ScaleScrollerItem::ScaleType) { return std::array{"None", "Vertical", "Horizontal"}; }

}  // namespace veloria
