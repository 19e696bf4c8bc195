#pragma once

#include "engine/Component.h"
#include "online/voice/ChannelVoice.h"

namespace veloria {

// The round sign at somebody's face that tells how he is heard, with a wave behind him while he speaks.
class VoiceMark : public Component {
 public:
  Ref<Object> microphone, microphoneOff;  // the player's own
  Ref<Object> speaker, speakerOff;        // somebody else's
  Ref<Object> speaking, muted;            // the colours under them
  Ref<Object> wave;                       // the one beside it, if there is one

  void Show(VoiceLook look, bool isOwn);
  void Awake() override;
  static void Describe(Type& type);
};

}  // namespace veloria
