/*
 * Turns a voice's look into the parts of the sign: the owner's seat uses the microphone pair,
 * other seats the speaker pair.
 */
#include "rooms/voice/VoiceMark.h"

#include "engine/Describe.h"

namespace veloria {

VELORIA_COMPONENT(VoiceMark)

void VoiceMark::Describe(Type& type) {
  VELORIA_FIELDS(VoiceMark, microphone, microphoneOff, speaker, speakerOff, speaking, muted);
}

void VoiceMark::Awake() {
  // Keeps a wave that PlayerVoiceUI has already set.
  if (!wave) wave = GetObject().Parent()->Find("wave");
}

void VoiceMark::Show(VoiceLook look, bool isOwn) {
  const bool isMuted = look == VoiceLook::Muted;
  GetObject().SetActive(look != VoiceLook::None);
  microphone->SetActive(isOwn && !isMuted);
  microphoneOff->SetActive(isOwn && isMuted);
  speaker->SetActive(!isOwn && !isMuted);
  speakerOff->SetActive(!isOwn && isMuted);
  // The local player's open microphone has this colour even in silence, another player's sign only
  // while they speak.
  speaking->SetActive(look == VoiceLook::Speaking || (isOwn && !isMuted));
  muted->SetActive(isMuted);
  if (wave) wave->SetActive(look == VoiceLook::Speaking);
}

}  // namespace veloria
