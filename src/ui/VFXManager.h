#pragma once

#include "engine/Component.h"

namespace veloria {

enum class VFXMode { None, Low, High };

// Stores how strongly the screen behind an open panel is blurred, which costs drawing time.
class VFXManager : public Component {
 public:
  static VFXMode CurrentVFXMode();
  // Switches to the next mode: off, low, high, and off again.
  void SetVFX();
  void Choose(VFXMode mode);

  void Awake() override;
  static void Describe(Type& type);
};

}  // namespace veloria
