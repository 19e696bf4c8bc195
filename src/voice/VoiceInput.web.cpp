/*
 * On web pages the microphone never opens, so no frames come.
 */
#include "voice/VoiceInput.h"

namespace veloria::voice {

bool VoiceInput::Open(const VoiceSettings&) { return false; }
void VoiceInput::Close() {}
std::vector<VoiceInput::Frame> VoiceInput::Take() { return {}; }

}  // namespace veloria::voice
