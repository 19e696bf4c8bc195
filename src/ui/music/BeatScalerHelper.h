#pragma once

#include "engine/Component.h"

namespace veloria {

// Makes a picture grow and shrink with the beat of the music, according to the loudness of one frequency band.
class BeatScalerHelper : public Component {
 public:
  static constexpr int bands = 64;  // how many frequency bands can be told apart; band 0 has the lowest frequencies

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
