#pragma once

#include "engine/Component.h"

namespace veloria {

// A coin or a ticket that flies over the screen when the player wins something. It first jumps to a place nearby. As
// soon as `target` is set, it flies on to this counter and makes a sound there.
class CoinMove : public Component {
 public:
  // Lets the coin jump to `place`, relative to its parent object, within this many seconds.
  void Toss(Vec2 place, float seconds);

  Ref<Object> target;
  Ref<Object> sparks;  // the sparks that appear where the coin arrives
  float speed = 1500;  // how fast the coin flies to the counter, in canvas units per second

  void Update() override;
  static void Describe(Type& type);

 private:
  Vec2 place_;
  float seconds_ = 0;
  float tossed_ = 0;  // how many seconds ago the coin began its jump to a place nearby
};

}  // namespace veloria
