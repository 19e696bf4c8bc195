#pragma once

#include "engine/Component.h"

namespace veloria {

class Particles;

enum class VFXMode { None, Low, High };

// Stores how many visual effects the player wants to see. The particles on each screen depend on this choice.
class VFXManager : public Component {
 public:
  Ref<Particles> sparks;
  float lowRate = 3;  // how many particles appear per second if the player has chosen few visual effects
  float highRate = 9;

  static VFXMode CurrentVFXMode();
  // Switches to the next mode for visual effects: off, low, high, and off again.
  void SetVFX();
  void Choose(VFXMode mode);

  void Awake() override;
  static void Describe(Type& type);

 private:
  void SetCurrentVFX();
};

}  // namespace veloria
