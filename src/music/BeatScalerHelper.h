#pragma once

#include "engine/Component.h"

namespace veloria {

// Lets a sign beat with the main music: it grows with what sounds in one band of it.
class BeatScalerHelper : public Component {
 public:
  static constexpr int bands = 64;  // from low to high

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
