#pragma once

#include <memory>
#include <span>

#include "voice/VoiceSettings.h"

namespace veloria::voice {

// Takes noise and echo out of what a microphone hears, and tells speech from other sounds. For one thread at a time.
class VoiceCleaner {
 public:
  static constexpr int rate = 16000;
  static constexpr int blockSize = rate / 100;  // 10 ms, as everything here

  explicit VoiceCleaner(const VoiceSettings& settings);
  ~VoiceCleaner();

  // What the loudspeakers play, as the mixer has it: left and right by turns, 441 of each.
  void HearPlayed(std::span<const float> block);
  // Cleans 480 samples of the microphone into a block; true when somebody speaks in it.
  bool Clean(std::span<const float> heard, std::span<float> clean);

 private:
  struct Inside;
  const std::unique_ptr<Inside> inside_;
};

}  // namespace veloria::voice
