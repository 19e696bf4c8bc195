#pragma once

#include "engine/Component.h"

namespace veloria {

// Takes a player of the fourth level through the shop once, as soon as he has a name of his own.
class ShopTour : public Component {
 public:
  // Whether it is time for it: at the start, and when a level is reached.
  static void CheckLevel();

  void Awake() override;
  void OnEnable() override { CheckLevel(); }
  static void Describe(Type& type) {}

 private:
  static void Begin();
};

}  // namespace veloria
