#pragma once

#include <map>

#include "engine/Component.h"

namespace veloria {

// Remembers the chosen child of each snapping list while the list is closed, by the list's slot.
class SnapScrollManager : public Component {
 public:
  static constexpr int awakeOrder = -50;  // lists read their child as soon as they are shown
  static inline Ref<SnapScrollManager> Instance;

  std::map<int, int> lastActiveIndexes;

  void Awake() override { Instance = this; }
};

}  // namespace veloria
