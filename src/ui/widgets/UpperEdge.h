#pragma once

#include "engine/Component.h"

namespace veloria {

// Lies on everything that appears at the upper edge of the screen for a while: short news, achievements, notices. One
// of them is read after the other.
class UpperEdge : public Component {
 public:
  // Whether no news or notice is shown at the upper edge of the screen just now.
  static bool IsFree();
  // How far down the other news and notices at the upper edge of the screen reach just now.
  static float TakenBeside(const Object& own);

  void Awake() override;
  static void Describe(Type& type) {}
};

}  // namespace veloria
