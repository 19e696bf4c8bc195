#pragma once

#include <array>

#include "engine/Component.h"

namespace veloria {

// Remembers the chosen card of every snapping list while its panel is closed.
class SnapScrollManager : public Component {
 public:
  static constexpr int awakeOrder = -50;  // the lists read it as soon as they are shown
  static inline Ref<SnapScrollManager> Instance;

  std::array<int, 12> lastActiveIndexes{};

  void Awake() override { Instance = this; }
};

}  // namespace veloria
