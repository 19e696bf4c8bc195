#pragma once

#include "engine/Component.h"

namespace veloria {

// Ends its object after a while: for effects that play once.
class DestroyMe : public Component {
 public:
  float timeForDead = 1;

  void Start() override;
  void OnDisable() override { GetObject().Destroy(); }  // nobody would count on
  static void Describe(Type& type);
};

}  // namespace veloria
