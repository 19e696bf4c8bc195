#pragma once

#include "engine/Component.h"
#include "online/voice/ChannelVoice.h"

namespace veloria {

// The round sign at somebody's face that tells how they are heard, with a wave behind the face while they speak.
class VoiceMark : public Component {
 public:
  Ref<Object> microphone, microphoneOff;  // for the player's own voice
  Ref<Object> speaker, speakerOff;        // for somebody else's voice
  Ref<Object> speaking, muted;            // the colours under these signs
  Ref<Object> wave;                       // the wave beside the sign, if there is one

  void Show(VoiceLook look, bool isOwn);
  void Awake() override;
  static void Describe(Type& type);
};

}  // namespace veloria
