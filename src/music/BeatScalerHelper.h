#pragma once

#include "engine/Component.h"

namespace veloria {

// Lets a sign move to the beat of the main music. It grows with the loudness of one frequency band.
class BeatScalerHelper : public Component {
 public:
  static constexpr int bands = 64;  // numbered from low to high

  Ref<Object> iconObject;
  int frequencyBand = 1;
  float sensitivity = 2;
  float scaleMultiplier = 0.5f;
  float smoothSpeed = 5;

  void Start() override { initialScale_ = iconObject->LocalScale(); }
  void Update() override;
  static void Describe(Type& type);

 private:
  Vec3 initialScale_{1, 1, 1};
};

}  // namespace veloria
