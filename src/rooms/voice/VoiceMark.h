#pragma once

#include "engine/Component.h"
#include "games/online/voice/ChannelVoice.h"

namespace veloria {

// The round sign at a player's face that tells whether they can be heard, speak or are muted, with a wave behind the
// face while they speak.
class VoiceMark : public Component {
 public:
  Ref<Object> microphone, microphoneOff;  // the signs that the local player's own microphone is on, or off
  Ref<Object> speaker, speakerOff;        // the signs that the local player hears another player, or has muted them
  Ref<Object> speaking, muted;            // the colours of the sign for a voice that is on, and for a muted one
  Ref<Object> wave;                       // the wave behind a player's face, shown while they speak; may be missing

  void Show(VoiceLook look, bool isOwn);
  void Awake() override;
  static void Describe(Type& type);
};

}  // namespace veloria
