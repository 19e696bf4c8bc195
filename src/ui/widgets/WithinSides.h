#pragma once

#include "engine/Component.h"

namespace veloria {

// Moves an object inwards from its place when it is so wide that it would come too close to a side of the screen.
class WithinSides : public Component {
 public:
  float margin = 12;

  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  float shift_ = 0;  // how far the object has been moved, in its own units
};

}  // namespace veloria
