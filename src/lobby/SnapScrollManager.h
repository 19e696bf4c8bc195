#pragma once

#include <array>
#include <vector>

#include "engine/Component.h"

namespace veloria {

struct OfflineGameModeInfo;

// Remembers the chosen card of every kind of game while its list is closed.
class SnapScrollManager : public Component {
 public:
  static constexpr int awakeOrder = -50;  // the lists read it as soon as they are shown
  static inline Ref<SnapScrollManager> Instance;

  std::array<int, 12> lastActiveIndexes{};

  // The first time that a category is opened, it begins at the last map that the player may enter and can pay for.
  void OpenAtBestMap(int categoryIndex, const std::vector<const OfflineGameModeInfo*>& maps);

  void Awake() override { Instance = this; }

 private:
  std::array<bool, 12> wasVisited_{};
};

}  // namespace veloria
