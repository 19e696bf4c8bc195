#pragma once

#include "engine/Component.h"

namespace veloria {

// Destroys its object after some time. Used for visual effects that play once.
class DestroyMe : public Component {
 public:
  float timeForDead = 1;
  // Whether an object that is covered before its time is over comes back afterwards, for its whole time. Other objects
  // are destroyed as soon as they are hidden.
  bool comesBack = false;

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
