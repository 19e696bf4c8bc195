#pragma once

#include "engine/Component.h"
#include "online/voice/ChannelVoice.h"

namespace veloria {

// The round sign at a player's face that tells whether they can be heard, speak or are muted, with a wave behind the
// face while they speak.
class VoiceMark : public Component {
 public:
  Ref<Object> microphone, microphoneOff;  // the signs for the local player's own voice: microphone on and off
  Ref<Object> speaker, speakerOff;        // the signs for somebody else's voice: heard and muted
  Ref<Object> speaking, muted;            // the colours of the voice sign while its player speaks or is muted
  Ref<Object> wave;                       // the wave beside the sign, if there is one

  void Show(VoiceLook look, bool isOwn);
  void Awake() override;
  static void Describe(Type& type);
};

}  // namespace veloria
