#pragma once

#include "engine/Component.h"

namespace veloria {

// A coin or ticket that bursts out of what brings it, flies to its counter as soon as it has a target, and rings there.
class CoinMove : public Component {
 public:
  // Tosses it from where its parent is to this place beside it, which it reaches after so many seconds.
  void Toss(Vec2 place, float seconds);

  Ref<Object> target;
  Ref<Object> sparks;  // where it arrives; copied
  float speed = 1500;  // canvas units a second

  void Update() override;
  static void Describe(Type& type);

 private:
  Vec2 place_;
  float seconds_ = 0;
  float tossed_ = 0;  // seconds ago
};

}  // namespace veloria
