#pragma once

#include "engine/Component.h"

namespace veloria {

class Particles;

enum class VFXMode { None, Low, High };

// Keeps how much decoration the player wants to see; the particles of each screen follow this choice.
class VFXManager : public Component {
 public:
  Ref<Particles> sparks;
  float lowRate = 3;  // particles a second
  float highRate = 9;

  static VFXMode CurrentVFXMode();
  // Takes the next mode: off, low, high, off ...
  void SetVFX();
  void Choose(VFXMode mode);

  void Awake() override;
  static void Describe(Type& type);

 private:
  void SetCurrentVFX();
};

}  // namespace veloria
