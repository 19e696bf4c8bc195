#pragma once

#include "engine/Component.h"

namespace veloria {

// Makes the items of a strip the larger the nearer they are to a reference point.
class ScaleScrollerItem : public Component {
 public:
  enum class ScaleType { None, Vertical, Horizontal };

  ScaleType scaleType = ScaleType::None;  // the axis of the distance; None counts as Vertical
  Vec3 scale{1, 1, 1};                    // at the reference point
  Ref<Object> middleObj;
  float maxDistance = 40;  // here nothing is left of an item; beyond, it stands on its head
  Ref<Object> scroller;    // its shown children are the items
  std::vector<Ref<Object>> scrollItems;

  // Collects the items anew.
  void OnEnable() override;
  void LateUpdate() override;
  static void Describe(Type& type);
};
constexpr auto EnumNames(ScaleScrollerItem::ScaleType) { return std::array{"None", "Vertical", "Horizontal"}; }

}  // namespace veloria
