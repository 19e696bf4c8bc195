#pragma once

#include "engine/Component.h"

namespace veloria {

// Destroys its object after a while: for effects that play once.
class DestroyMe : public Component {
 public:
  float timeForDead = 1;

  void Start() override;
  void OnDisable() override { GetObject().Destroy(); }  // the time doesn't go on while the object is hidden
  static void Describe(Type& type);
};

}  // namespace veloria
