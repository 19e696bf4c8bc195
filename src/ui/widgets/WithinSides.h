#pragma once

#include "engine/Component.h"

namespace veloria {

// Moves a wide object towards the middle of the screen if it would come too close to one of the screen's sides.
class WithinSides : public Component {
 public:
  float margin = 12;

  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  float shift_ = 0;  // how far the object was moved towards the middle of the screen, in the object's own units
};

}  // namespace veloria
