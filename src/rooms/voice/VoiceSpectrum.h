#pragma once

#include "engine/Component.h"
#include "engine/Describe.h"

namespace veloria {

// A row of bars with random heights, which looks like the sound wave of a voice.
class VoiceSpectrum : public Component {
 public:
  Ref<Object> bars;

  void Start() override;
  static void Describe(Type& type) { VELORIA_FIELDS(VoiceSpectrum, bars); }
};

}  // namespace veloria
