#include "ui/music/BeatScalerHelper.h"

#include <numbers>

#include "engine/Describe.h"
#include "engine/World.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(BeatScalerHelper)

namespace {

// Measures how loud one frequency band of the music is at this moment, from 0 to about 1. It is calculated from the
// music alone, without the other sounds of the game.
float StrengthOf(const AudioSource& source, int band) {
  constexpr std::size_t length = 2 * BeatScalerHelper::bands;
  constexpr float turn = 2 * std::numbers::pi_v<float> / length;
  const Voice::Latest samples = source.Latest();
  static_assert(2 * length == Voice::Latest().size());
  float real = 0, imaginary = 0, weight = 0;
  for (std::size_t i = 0; i < length; ++i) {
    const auto at = static_cast<float>(i) * turn;
    // Fades the samples in and out (Blackman window), so that other frequencies don't disturb the result.
    const float window = 0.42f - 0.5f * std::cos(at) + 0.08f * std::cos(2 * at);
    const float sample = window * samples[2 * i];
    real += sample * std::cos(at * static_cast<float>(band));
    imaginary += sample * std::sin(at * static_cast<float>(band));
    weight += window;
  }
  return 2 * std::hypot(real, imaginary) / weight * source.volume * source.gain;
}

}  // namespace

void BeatScalerHelper::Describe(Type& type) {
  VELORIA_FIELDS(BeatScalerHelper, iconObject, frequencyBand, sensitivity, scaleMultiplier, smoothSpeed);
}

void BeatScalerHelper::Update() {
  const float strength = StrengthOf(AudioManager::instance->mainMusicAudioSource(), frequencyBand);
  const Vec3 target = initialScale_ * (strength * sensitivity * scaleMultiplier + 1);
  const Vec3 now = iconObject->LocalScale();
  iconObject->SetLocalScale(now + (target - now) * std::clamp(Time::DeltaTime() * smoothSpeed, 0.0f, 1.0f));
}

}  // namespace veloria
