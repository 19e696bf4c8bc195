#pragma once

#include "engine/Component.h"

namespace veloria {

// A component for everything that appears at the upper edge of the screen for a while: short messages, achievements and
// notices. It keeps them from covering each other.
class UpperEdge : public Component {
 public:
  // Whether no message or notice is shown at the upper edge of the screen now.
  static bool IsFree();
  // How much of the screen's upper edge the other visible messages cover, so that a new message can be placed below
  // them.
  static float TakenBeside(const Object& own);

  void Awake() override;
};

}  // namespace veloria
