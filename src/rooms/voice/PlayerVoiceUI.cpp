#include "rooms/voice/PlayerVoiceUI.h"

#include "engine/Describe.h"
#include "player/OwnId.h"
#include "rooms/voice/GameVoice.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(PlayerVoiceUI)

void PlayerVoiceUI::Describe(Type& type) {
  VELORIA_FIELDS(PlayerVoiceUI, mark, wave, report);
  VELORIA_OPERATIONS(PlayerVoiceUI, Press, Report);
}

void PlayerVoiceUI::Awake() {
  mark->wave = wave;
  // While a player speaks, a wave is shown. Puts it behind the player's avatar, but leaves the sign of the microphone
  // in front.
  wave->SetParent(GetObject().Parent());
  wave->MoveFirst();
  // Moves the button that reports a player for what they have said, so that it doesn't cover the crown of the hakem.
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
