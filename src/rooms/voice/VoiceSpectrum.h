#pragma once

#include "engine/Component.h"

namespace veloria {

// A row of bars with random heights, which looks like the sound wave of a voice.
class VoiceSpectrum : public Component {
 public:
  Ref<Object> bars;

  void Start() override;
  static void Describe(Type& type) { type.Field("bars", &VoiceSpectrum::bars); }
};

}  // namespace veloria
