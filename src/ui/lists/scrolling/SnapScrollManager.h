#pragma once

#include <map>

#include "engine/Component.h"

namespace veloria {

// Remembers the chosen item of each snapping list while that list is closed. A snapping list always stops with one item
// at a fixed point. Each list has a number of its own.
class SnapScrollManager : public Component {
 public:
  // This component starts before the snapping lists, because they ask it for their chosen item as soon as they are
  // shown.
  static constexpr int awakeOrder = -50;
  static inline Ref<SnapScrollManager> instance;

  std::map<int, int> lastActiveIndexes;
};

}  // namespace veloria
