#pragma once

#include "engine/Component.h"

namespace veloria {

// A coin or a ticket that flies over the screen when the player wins something. It first jumps to a place nearby. As
// soon as it is called, it flies on to its target, makes a sound there, and the target answers with its animation.
// While the player doesn't see where the coin will land, it waits and is invisible.
class CoinMove : public Component {
 public:
  // Lets the coin jump from one place to another, relative to its parent object, in a quarter of a second.
  void Toss(Vec2 from, Vec2 to);
  void Call() { isCalled_ = true; }

  Ref<Object> target;  // a counter or another place in the menu
  int gift = 0;        // the number of the gift out of whose window the coin comes (`PageCounters`)
  Ref<Object> sparks;  // the sparks that appear where the coin arrives
  float speed = 1500;  // how fast the coin flies to the counter, in canvas units per second

  void Update() override;
  static void Describe(Type& type);

 private:
  Vec2 from_;
  Vec2 to_;
  bool isCalled_ = false;
  float tossed_ = 1;  // how much of its jump to a place nearby the coin has done, from 0 to 1
};

}  // namespace veloria
