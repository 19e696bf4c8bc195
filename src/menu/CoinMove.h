#pragma once

#include "engine/Component.h"

namespace veloria {

// A coin or a ticket that flies over the screen when the player wins something. It first jumps to a place nearby. As
// soon as `target` is set, it flies on to this counter, makes a sound there, and the counter answers with its
// animation.
class CoinMove : public Component {
 public:
  // Lets the coin jump from one place to another, relative to its parent object, in a quarter of a second.
  void Toss(Vec2 from, Vec2 to);

  Ref<Object> target;
  Ref<Object> sparks;  // the sparks that appear where the coin arrives
  float speed = 1500;  // how fast the coin flies to the counter, in canvas units per second

  void Update() override;
  static void Describe(Type& type);

 private:
  Vec2 from_;
  Vec2 to_;
  float tossed_ = 1;  // how much of its jump to a place nearby the coin has done, from 0 to 1
};

}  // namespace veloria
