#pragma once

#include "engine/Component.h"

namespace veloria {

// Leads players of the fourth level through the shop once, as soon as they have a name of their own.
class ShopTour : public Component {
 public:
  // Begins the tour if it is time for it; called at the start, and when a level is reached.
  static void CheckLevel();

  void Awake() override;
  void OnEnable() override { CheckLevel(); }
  static void Describe(Type& type) {}

 private:
  static void Begin();
};

}  // namespace veloria
