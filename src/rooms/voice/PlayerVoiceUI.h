#pragma once

#include "rooms/voice/VoiceMark.h"

namespace veloria {

class GameVoice;

// Shows at a player's seat whether they can be heard, speak or are muted. A tap on this sign switches the local
// player's own microphone on or off, or mutes another player. Anyone who has spoken can be reported.
class PlayerVoiceUI : public Component {
 public:
  Ref<VoiceMark> mark;
  Ref<Object> wave;
  Ref<Object> report;
  Ref<GameVoice> voice;

  void Show(const std::string& playerId, VoiceLook look, bool canReport);
  void Press();
  void Report();

  void Awake() override;
  void OnDestroy() override;
  static void Describe(Type& type);

 private:
  std::string playerId_;
};

}  // namespace veloria
