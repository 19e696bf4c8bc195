#pragma once

#include "net/voice/SpeechCoder.h"

namespace veloria::voice {

// Records, cleans and encodes what the player says, beside the main thread where there are others.
class VoiceInput {
 public:
  using Frame = SpeechFrame;

  VoiceInput();
  ~VoiceInput();
  // Opens the microphone. Gives false if there is none.
  bool Open(const VoiceSettings& settings);
  void Close();
  bool IsOpen() const { return inside_ != nullptr; }
  bool IsSpeech() const;
  // Takes the encoded pieces of the player's voice that are new, the oldest first. Must be called once a frame. If the
  // microphone was unplugged, it is closed.
  std::vector<Frame> Take();

 private:
  struct Inside;
  std::unique_ptr<Inside> inside_;  // exists while the microphone is open
};

}  // namespace veloria::voice
