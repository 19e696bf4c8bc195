#pragma once

#include <memory>
#include <span>

#include "net/voice/VoiceSettings.h"

namespace veloria::voice {

// Removes noise and echo from the sound of a microphone, and tells speech from other sounds. Only one thread at a time
// may use it.
class VoiceCleaner {
 public:
  static constexpr int rate = 16000;
  // The number of samples in 10 milliseconds of sound. The microphone's sound is cleaned in blocks of this length.
  static constexpr int blockSize = rate / 100;

  explicit VoiceCleaner(const VoiceSettings& settings);
  ~VoiceCleaner();

  // Takes the sound that the loudspeakers are playing, so that its echo can be removed: 441 samples for each side, left
  // and right by turns.
  void HearPlayed(std::span<const float> block);
  // Cleans 480 samples of the microphone and writes them into a block. Gives true if somebody speaks in it.
  bool Clean(std::span<const float> heard, std::span<float> clean);

 private:
  struct Inside;
  const std::unique_ptr<Inside> inside_;
};

}  // namespace veloria::voice
