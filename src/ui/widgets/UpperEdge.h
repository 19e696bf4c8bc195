#pragma once

#include "engine/Component.h"

namespace veloria {

// Lies on everything that appears at the upper edge of the screen for a while: short news, achievements, notices. One
// of them is read after the other.
class UpperEdge : public Component {
 public:
  // Whether nothing appears there just now.
  static bool IsFree();
  // How far down the others reach there just now.
  static float TakenBeside(const Object& own);

  void Awake() override;
  static void Describe(Type& type) {}
};

}  // namespace veloria
