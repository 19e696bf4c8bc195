#include <numeric>

#include "net/voice/Downsampler.h"
#include "net/voice/VoiceCleaner.h"

namespace veloria::voice {

// The browser itself removes noise and echo from what the microphone hears.
struct VoiceCleaner::Inside {
  float speechFactor;  // how many times louder than the noise around the player a sound must be to count as speech
  Downsampler smaller;
  float noise = 1;  // how loud it is around the player while nobody speaks
};

VoiceCleaner::VoiceCleaner(const VoiceSettings& settings)
    : inside_(std::make_unique<Inside>(16.0f / static_cast<float>(1 << static_cast<int>(settings.speechSensitivity)))) {
}
VoiceCleaner::~VoiceCleaner() = default;

void VoiceCleaner::HearPlayed(std::span<const float>) {}

bool VoiceCleaner::Clean(std::span<const float> heard, std::span<float> clean) {
  inside_->smaller.Read(heard, clean);
  constexpr float leastSpeech = 1e-5f;
  constexpr float growth = 1.005f;
  const float loudness =
      std::inner_product(clean.begin(), clean.end(), clean.begin(), 0.0f) / static_cast<float>(clean.size());
  // People make a pause after each word, so the quietest moments show the noise.
  inside_->noise = std::min(inside_->noise * growth, std::max(loudness, leastSpeech / inside_->speechFactor));
  return loudness > inside_->noise * inside_->speechFactor;
}

}  // namespace veloria::voice
