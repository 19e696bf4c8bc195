#pragma once

#include "engine/Component.h"

namespace veloria {

// Draws its object to a target after a pause: fast at first, then ever slower, turning and growing on the way. The
// object is gone when it gets there.
class MoveToTarget : public Component {
 public:
  Ref<Object> target;
  Vec3 turn;  // in degrees, at the end of the way
  Vec2 scale{1, 1};
  float speed = 5;
  float waitTime = 0;
  bool isMove = false;

  void Start() override;
  void Update() override;
  static void Describe(Type& type);
};

}  // namespace veloria
