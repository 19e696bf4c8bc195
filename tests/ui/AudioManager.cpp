#include "ui/sound/AudioManager.h"

#include <set>

#include "tests/MainScene.h"

namespace veloria {
namespace {

class AudioTest : public MainScene {
 protected:
  AudioManager& audio = *AudioManager::instance;
};

TEST_F(AudioTest, NoCardSoundComesAgainBeforeAllWerePlayed) {
  for (int round = 0; round < 3; ++round) {
    std::set<int> played;
    for (int i = 0; i < 4; ++i) played.insert(audio.UniqueRandomInt(0, 4));
    EXPECT_EQ(played, (std::set{0, 1, 2, 3}));
  }
  // The lists share the record, whatever their lengths.
  for (const int count : {1, 3, 1, 4, 2, 4}) EXPECT_LT(audio.UniqueRandomInt(0, count), count);
}

TEST_F(AudioTest, SwitchesSilenceTheirGroupAndAreKept) {
  const auto levels = [] {
    return std::pair(Mixer::Get().GroupVolume(SoundGroup::Music), Mixer::Get().GroupVolume(SoundGroup::Effects));
  };
  EXPECT_EQ(levels(), std::pair(-15.0f, 0.0f));
  audio.OffOnMusic();
  EXPECT_EQ(levels(), std::pair(-80.0f, 0.0f));
  EXPECT_EQ(Preferences::GetInt("music"), 1);
  audio.OffOnMusic();
  EXPECT_EQ(levels(), std::pair(-15.0f, 0.0f));
  audio.OffOnEffects();
  EXPECT_EQ(levels(), std::pair(-15.0f, -80.0f));

  // Anything but 1 counts as on.
  Preferences::SetInt("music", 5);
  audio.Awake();
  EXPECT_EQ(levels(), std::pair(-15.0f, -80.0f));
  EXPECT_EQ(Preferences::GetInt("music"), 0);
}

TEST_F(AudioTest, MusicBeginsWhenItIsDecodedUnlessItWasStopped) {
  AudioSource& source = audio.mainMusicAudioSource();
  const auto waitFor = [&](const auto& isDone) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!isDone() && std::chrono::steady_clock::now() < end) {
      Run(0.05);
      Mixer::Get().Advance(0.05);  // where there is a sound card it plays by itself
    }
  };
  const auto isDecoded = [&] { return source.clip.IsDecoded(); };
  audio.ChangeMainMusic(audio.cityMainMusic, 0.75f);
  EXPECT_FALSE(source.clip.IsDecoded()) << "the game would have stopped for it";
  EXPECT_TRUE(source.IsPlaying());
  source.Stop();
  waitFor(isDecoded);
  Run(0.05);
  EXPECT_FALSE(source.IsPlaying());
  Sound::ForgetUnused();
  source.Play();
  waitFor([&] { return source.Position() > 0; });
  EXPECT_GT(source.Position(), 0);
}

TEST_F(AudioTest, ASeatNeverPassesTwiceWithTheSameSound) {
  const Sound* last = nullptr;
  for (int i = 0; i < 20; ++i) {
    const Sound* clip = &audio.PickRandomShelemPassAudio();
    EXPECT_NE(clip, last);
    last = clip;
  }
}

}  // namespace
}  // namespace veloria
