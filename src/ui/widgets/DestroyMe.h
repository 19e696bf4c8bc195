#pragma once

#include "engine/Component.h"

namespace veloria {

// Destroys its object after some time. Used for visual effects that play once.
class DestroyMe : public Component {
 public:
  float timeForDead = 1;

  void Start() override;
  // Destroys the object at once if it is hidden, because a hidden object's timer stops, and it would never be
  // destroyed.
  void OnDisable() override { GetObject().Destroy(); }
  static void Describe(Type& type);
};

}  // namespace veloria
