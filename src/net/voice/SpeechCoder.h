#pragma once

#include "net/voice/VoiceCleaner.h"
#include "net/voice/VoiceCoder.h"

namespace veloria::voice {

// A piece of what the player says.
struct SpeechFrame {
  Bytes sound;
  bool isSpeech = false;  // whether the player spoke in this piece of the recording, or just before it
};

// Cleans and encodes what the microphone hears.
class SpeechCoder {
 public:
  explicit SpeechCoder(const VoiceSettings& settings) : cleaner_(settings), encoder_(settings) {}

  // Takes the sound that the loudspeakers are playing: 441 samples for each side, left and right by turns.
  void HearPlayed(std::span<const float> block) { cleaner_.HearPlayed(block); }
  // Takes whole blocks of the microphone's sound, and gives the frames that are complete now.
  std::vector<SpeechFrame> Encode(std::span<const float> heard);
  bool IsSpeech() const { return speech_ > 0; }

 private:
  VoiceCleaner cleaner_;
  VoiceEncoder encoder_;
  std::vector<float> frame_;
  int speech_ = 0;  // how many more blocks of recorded sound count as speech, even if the player is silent
  bool isFrameSpeech_ = false;
};

}  // namespace veloria::voice
