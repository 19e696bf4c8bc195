#pragma once

#include "engine/Component.h"

namespace veloria {

// A tour of the shop for new players. It is shown once, at the fourth level, as soon as the player has chosen a name.
class ShopTour : public Component {
 public:
  // Begins the tour of the shop if its conditions are met. Called at the start of the game, and when the player reaches
  // a level.
  static void CheckLevel();

  void Awake() override;
  void OnEnable() override { CheckLevel(); }

 private:
  static void Begin();
};

}  // namespace veloria
