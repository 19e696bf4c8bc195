#pragma once

#include "engine/Component.h"
#include "online/voice/ChannelVoice.h"

namespace veloria {

class GameVoice;

// How a player's voice is shown at his seat: one mark, which he taps to open his own microphone, or to mute somebody
// else; a wave behind who speaks; and the flag to report what was said.
class PlayerVoiceUI : public Component {
 public:
  Ref<GameVoice> voice;

  void Show(const std::string& playerId, VoiceLook look, bool canReport);
  void Press();
  void Report();

  void Awake() override;
  void OnDestroy() override;
  static void Describe(Type& type);

 private:
  std::string playerId_;
  Ref<Object> mark_;
  Ref<Object> microphone_, microphoneOff_;
  Ref<Object> speaker_, muteImage_;
  Ref<Object> speaking_, muted_;  // the colours under them
  Ref<Object> speakingWaveImage_;
  Ref<Object> voiceReporterBtn_;
};

}  // namespace veloria
