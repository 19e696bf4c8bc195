#include "engine/sound/AudioSource.h"

#include "tests/engine/Fixture.h"

namespace veloria {
namespace {

// Without a sound card the mixer moves on with the frames, so everything can be watched.
class AudioSourceTest : public WorldTest {
 protected:
  static Sound Tone(float seconds, float level = 0.5f) {
    return SoundClip::FromSamples(std::vector<float>(static_cast<std::size_t>(seconds * SoundClip::rate), level), 1,
                                  SoundClip::rate);
  }
  static float Loudest() {
    std::vector<float> out(2048);
    Mixer::Get().Mix(out);
    return *std::max_element(out.begin(), out.end());
  }
  AudioSource& source = Object::Create("source").Add<AudioSource>();
};

TEST_F(AudioSourceTest, KeepsItsPlaceAfterTheEndButNotAfterAStop) {
  source.clip = Tone(0.2f);
  source.Play();
  Mixer::Get().Advance(0.1);
  EXPECT_TRUE(source.IsPlaying());
  EXPECT_NEAR(source.Position(), 0.1f, 0.01f);
  Mixer::Get().Advance(0.2);
  EXPECT_FALSE(source.IsPlaying());
  EXPECT_NEAR(source.Position(), 0.2f, 0.01f);
  source.Stop();
  EXPECT_EQ(source.Position(), 0);
}

TEST_F(AudioSourceTest, ShortSoundsOverlapAndObeyTheirGroup) {
  source.PlayOneShot(Tone(1, 0.25f));
  source.PlayOneShot(Tone(1, 0.25f));
  EXPECT_NEAR(Loudest(), 0.5f, 0.02f);
  Mixer::Get().SetGroupVolume(SoundGroup::Effects, -80);
  EXPECT_EQ(Loudest(), 0);
  Mixer::Get().SetGroupVolume(SoundGroup::Effects, 0);
  EXPECT_TRUE(source.IsPlaying());
  source.GetObject().SetActive(false);
  EXPECT_EQ(Loudest(), 0);
}

}  // namespace
}  // namespace veloria
