#pragma once

#include <map>

#include "engine/Component.h"

namespace veloria {

// Remembers which item of each snapping list was chosen while the list is closed. Each list has a number of its own.
class SnapScrollManager : public Component {
 public:
  // Wakes before the lists, because they ask for their chosen item as soon as they are shown.
  static constexpr int awakeOrder = -50;
  static inline Ref<SnapScrollManager> Instance;

  std::map<int, int> lastActiveIndexes;

  void Awake() override { Instance = this; }
};

}  // namespace veloria
