#pragma once

#include "engine/Component.h"

namespace veloria {

// Moves its object to a target after a pause: fast at first, then slower and slower, while it turns and grows. The
// object is destroyed when it arrives.
class MoveToTarget : public Component {
 public:
  Ref<Object> target;
  Vec3 turn;  // the rotation that the object has when it arrives at the target, in degrees
  Vec2 scale{1, 1};
  float speed = 5;
  float waitTime = 0;
  bool isMove = false;

  void Start() override;
  void Update() override;
  static void Describe(Type& type);
};

}  // namespace veloria
