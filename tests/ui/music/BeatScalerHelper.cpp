#include "ui/music/BeatScalerHelper.h"

#include <numbers>

#include "tests/MainScene.h"
#include "ui/sound/AudioManager.h"

namespace veloria {
namespace {

class BeatScalerTest : public MainScene {
 protected:
  // Makes a sound of three seconds: a tone of this frequency.
  static Sound Tone(float frequency) {
    std::vector<float> samples(SoundClip::rate * 3);
    for (std::size_t i = 0; i < samples.size(); ++i) {
      samples[i] = 0.5f * std::sin(static_cast<float>(i) * 2 * std::numbers::pi_v<float> * frequency / SoundClip::rate);
    }
    return SoundClip::FromSamples(samples, 1, SoundClip::rate);
  }
  float SizeWhile(const Sound& music) {
    AudioManager& audio = *AudioManager::instance;
    audio.ChangeMainMusic(music, 1 / audio.mainMusicAudioSource().gain);
    for (int i = 0; i < 30; ++i) {
      Run(0.05);
      // Lets 0.05 seconds of the music pass, as a sound card would do while it plays the music.
      Mixer::Get().Advance(0.05);
    }
    return sign.LocalScale().x;
  }

  Object& sign = Object::Create("sign");
};

TEST_F(BeatScalerTest, ASignGrowsOnlyWithItsBandOfTheMusic) {
  constexpr float band = SoundClip::rate / 128.0f;
  sign.SetLocalScale(2);
  BeatScalerHelper& beat = sign.Add<BeatScalerHelper>();
  beat.iconObject = &sign;
  beat.frequencyBand = 3;
  EXPECT_NEAR(SizeWhile(Tone(3 * band)), 3, 0.05f) << "half a tone at its full volume";
  EXPECT_NEAR(SizeWhile(Tone(9 * band)), 2, 0.05f);
  EXPECT_NEAR(SizeWhile({}), 2, 0.05f);
}

}  // namespace
}  // namespace veloria
