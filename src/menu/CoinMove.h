#pragma once

#include "engine/Component.h"

namespace veloria {

// A coin or a ticket that flies. It bursts out of its parent, and flies on to a counter as soon as it has a target.
// There it makes a sound.
class CoinMove : public Component {
 public:
  // Tosses the coin from its parent to `place`, which is relative to the parent. The flight takes this many seconds.
  void Toss(Vec2 place, float seconds);

  Ref<Object> target;
  Ref<Object> sparks;  // copied to the place at which the coin arrives
  float speed = 1500;  // in canvas units for each second

  void Update() override;
  static void Describe(Type& type);

 private:
  Vec2 place_;
  float seconds_ = 0;
  float tossed_ = 0;  // how many seconds ago the coin was tossed
};

}  // namespace veloria
