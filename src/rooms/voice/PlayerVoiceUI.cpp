#include "rooms/voice/PlayerVoiceUI.h"

#include "engine/Describe.h"
#include "rooms/TableSeats.h"
#include "rooms/voice/GameVoice.h"

namespace veloria {

VELORIA_COMPONENT(PlayerVoiceUI)

void PlayerVoiceUI::Describe(Type& type) {
  VELORIA_FIELDS(PlayerVoiceUI, mark_, microphone_, microphoneOff_, speaker_, muteImage_, speaking_, muted_,
                 speakingWaveImage_, voiceReporterBtn_);
  VELORIA_OPERATIONS(PlayerVoiceUI, Press, Report);
}

void PlayerVoiceUI::Awake() {
  // Behind the face.
  speakingWaveImage_->SetParent(GetObject().Parent());
  speakingWaveImage_->MoveFirst();
}

void PlayerVoiceUI::OnDestroy() {
  if (speakingWaveImage_) speakingWaveImage_->Destroy();
}

void PlayerVoiceUI::Show(const std::string& playerId, VoiceLook look, bool canReport) {
  playerId_ = playerId;
  const bool isOwn = playerId == TableSeats::OwnId();
  const bool isMuted = look == VoiceLook::Muted;
  mark_->SetActive(look != VoiceLook::None);
  microphone_->SetActive(isOwn && !isMuted);
  microphoneOff_->SetActive(isOwn && isMuted);
  speaker_->SetActive(!isOwn && !isMuted);
  muteImage_->SetActive(!isOwn && isMuted);
  speaking_->SetActive(look == VoiceLook::Speaking || (isOwn && !isMuted));
  muted_->SetActive(isMuted);
  speakingWaveImage_->SetActive(look == VoiceLook::Speaking);
  voiceReporterBtn_->SetActive(canReport && !isOwn);
}

void PlayerVoiceUI::Press() { voice->Press(playerId_); }

void PlayerVoiceUI::Report() { voice->Report(playerId_); }

}  // namespace veloria
