#include "rooms/voice/PlayerVoiceUI.h"

#include "engine/Describe.h"
#include "player/OwnId.h"
#include "rooms/voice/GameVoice.h"
#include "seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(PlayerVoiceUI)

void PlayerVoiceUI::Describe(Type& type) {
  VELORIA_FIELDS(PlayerVoiceUI, mark, wave, report);
  VELORIA_OPERATIONS(PlayerVoiceUI, Press, Report);
}

void PlayerVoiceUI::Awake() {
  mark->wave = wave;
  // Puts the wave that shows a speaking player behind their face, while the microphone's mark stays over it.
  wave->SetParent(GetObject().Parent());
  wave->MoveFirst();
  // Moves the button that reports a player's speech to a place that the seat keeps clear of the hakem's crown.
  const BasePlayer* const seat = GetObject().FindAbove<BasePlayer>();
  if (seat && seat->reportBtn) report->SetPosition(seat->reportBtn->Position());
}

void PlayerVoiceUI::OnDestroy() {
  if (wave) wave->Destroy();
}

void PlayerVoiceUI::Show(const std::string& playerId, VoiceLook look, bool canReport) {
  playerId_ = playerId;
  const bool isOwn = playerId == OwnId();
  mark->Show(look, isOwn);
  report->SetActive(canReport && !isOwn);
}

void PlayerVoiceUI::Press() { voice->Press(playerId_); }

void PlayerVoiceUI::Report() { voice->Report(playerId_); }

}  // namespace veloria
