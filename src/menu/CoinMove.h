#pragma once

#include "engine/Component.h"

namespace veloria {

// A coin or ticket that flies to its counter as soon as it has a target, and rings there.
class CoinMove : public Component {
 public:
  Ref<Object> target;
  Ref<Object> sparks;  // where it arrives; copied
  float speed = 1500;  // canvas units a second

  void Update() override;
  static void Describe(Type& type);
};

}  // namespace veloria
