#include "ui/sound/AudioManager.h"

#include <set>

#include "engine/sound/Song.h"
#include "engine/ui/Button.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

class AudioTest : public MainScene {
 protected:
  AudioManager& audio = *AudioManager::instance;
};

TEST_F(AudioTest, NoCardSoundComesAgainBeforeAllWerePlayed) {
  int last = -1;
  std::vector<int> used;
  for (int round = 0; round < 30; ++round) {
    std::set<int> played;
    for (int i = 0; i < 4; ++i) {
      const int next = AudioManager::UniqueRandomInt(0, 4, used);
      EXPECT_NE(next, last);
      played.insert(last = next);
    }
    EXPECT_EQ(played, (std::set{0, 1, 2, 3}));
  }
  // `UniqueRandomInt` remembers the numbers that it has returned before, to avoid repetitions. Checks that it still
  // never returns a number that is too large.
  for (const int count : {1, 3, 1, 4, 2, 4}) EXPECT_LT(AudioManager::UniqueRandomInt(0, count, used), count);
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

  // The stored value 1 means that the music is off. Every other value means that it is on.
  Preferences::SetInt("music", 5);
  audio.Awake();
  EXPECT_EQ(levels(), std::pair(-15.0f, -80.0f));
  EXPECT_EQ(Preferences::GetInt("music"), 0);
}

TEST_F(AudioTest, MusicIsDecodedWhileItPlays) {
  AudioSource& source = audio.mainMusicAudioSource();
  audio.ChangeMainMusic(audio.cityMainMusic, 0.75f);
  Mixer::Get().Advance(0.1);  // plays the music on, as a sound card would do
  EXPECT_GT(source.Position(), 0);
  EXPECT_FALSE(source.clip.IsDecoded()) << "the game would have stopped for it";
  source.Stop();
  EXPECT_FALSE(source.IsPlaying());
}

// The main music consists of several files, which must follow each other without a gap or a click. Checks that the game
// removes the silence that the encoder has added at both ends of each file.
TEST_F(AudioTest, TheMovementsOfTheMusicMakeARingWithoutASeam) {
  const std::vector<Tune> movements = audio.defaultMainMusic.Movements();
  ASSERT_GT(movements.size(), 1u);
  std::vector<std::size_t> seams;
  std::size_t length = 0;
  for (const Tune& movement : movements) {
    EXPECT_LT(movement.Bytes().size(), 2'000'000u);
    seams.push_back(length += SoundClip::Decode(movement.Bytes())->samples.size());
  }
  Song song(movements);
  std::vector<float> heard(length + SoundClip::rate);
  for (std::size_t at = 0; at < heard.size(); at += 2048) {
    song.Read(std::span(heard).subspan(at, std::min<std::size_t>(2048, heard.size() - at)));
  }
  const auto highestStep = [&](std::size_t from, std::size_t to) {
    float highest = 0;
    for (std::size_t i = from; i < to; ++i) highest = std::max(highest, std::abs(heard[i + 2] - heard[i]));
    return highest;
  };
  for (const std::size_t seam : seams) {
    const float around = std::max(highestStep(seam - 8000, seam - 20), highestStep(seam + 20, seam + 8000));
    EXPECT_LT(highestStep(seam - 20, seam + 20), 1.2f * around) << "a click at " << seam;  // a note may begin there
  }
  EXPECT_TRUE(std::equal(heard.begin() + static_cast<std::ptrdiff_t>(length), heard.end(), heard.begin()));
}

TEST_F(AudioTest, EachTimeTheMusicBeginsWithAnotherMovementAndNeverWithTheSilence) {
  Mixer::Get().Advance(10);  // until the jingle of the start has ended
  std::vector<std::vector<float>> begins;
  for (int start = 0; start < 5; ++start) {
    audio.ChangeMainMusic(audio.defaultMainMusic, 1);
    Mixer::Get().Advance(2);
    Mixer::Get().Mix(begins.emplace_back(2048));
    EXPECT_GT(std::ranges::max(begins.back()), 0.001f) << start;
    const auto first = std::ranges::find(begins, begins.back());
    EXPECT_EQ(first - begins.begin(), start % 4);
  }
}

TEST_F(AudioTest, TheMenusMusicMakesRoomWhileThePlayerHasATable) {
  const AudioSource& menu = audio.mainMusicAudioSource();
  const auto play = [this](double seconds) {
    for (double now = 0; now < seconds; now += 0.05) {
      Run(0.05);
      Mixer::Get().Advance(0.05);
    }
  };
  play(1.5);
  EXPECT_EQ(menu.Position(), 0) << "the jingle of the start comes first";
  play(2);
  const float position = menu.Position();
  EXPECT_GT(position, 1);
  Ui().table = Object::Create("table");
  Ui().Sit(Ui().table);
  play(10);
  EXPECT_TRUE(menu.HasMadeRoom());
  EXPECT_NEAR(menu.Position(), position, 1.6f);

  // A page over the table, such as the shop after an advert, changes nothing, but a city plays its own music.
  Ui().AllowOnePage();
  Ui().OpenPanel(Object::Create("shop"));
  play(10);
  EXPECT_TRUE(menu.HasMadeRoom());
  audio.isInCity = true;
  audio.ChangeMainMusic(audio.cityMainMusic, 0.75f);
  play(3);
  EXPECT_GT(menu.Position(), 2.9f);
  audio.isInCity = false;
  audio.ChangeMainMusic(audio.defaultMainMusic, 0.15f);
  play(10);
  EXPECT_EQ(menu.Position(), 0) << "it begins only in the menu";

  Ui().GoToMainMenu();  // from the shop, as after a purchase
  play(1);
  EXPECT_EQ(menu.Position(), 0) << "\"Play again\" only passes the menu";
  play(3.5);
  EXPECT_NEAR(menu.Position(), 3, 0.1f);
}

TEST_F(AudioTest, AButtonClicksUnlessItMakesASoundOfItsOwn) {
  const auto loud = [](float level) {
    return Sound(SoundClip::FromSamples(std::vector<float>(SoundClip::rate, level), 1, SoundClip::rate));
  };
  audio.buttonClick = loud(0.5f);
  audio.selectItem = loud(0.25f);
  audio.mainMusicAudioSource().Stop();
  Button& button = Object::Create("button").Add<Button>();
  // Taps a button after a pause, and gives the loudness of its sound; in 20 seconds all earlier sounds have ended.
  const auto tap = [&](double pause = 20) {
    Mixer::Get().Advance(pause);
    world.queue.Post([&] { button.OnTap({}); });
    Run(0.05);
    std::vector<float> heard(2048);
    Mixer::Get().Mix(heard);
    return std::ranges::max(heard);
  };
  EXPECT_NEAR(tap(), 0.5f, 0.01f);
  const int own = button.tap.Add([&] { PlaySound(audio.selectItem); });
  EXPECT_NEAR(tap(), 0.25f, 0.01f);
  button.tap.Remove(own);
  EXPECT_NEAR(tap(), 0.5f, 0.01f);
  EXPECT_GT(tap(0.1), 0.8f) << "also over the one before";
}

TEST_F(AudioTest, TheAuctionClimbsWithEachBid) {
  std::set<const Sound*> heard;
  for (int bid = 100; bid <= 135; bid += 5) heard.insert(&audio.PickShelemObligateAudio(bid));
  EXPECT_EQ(heard.size(), 8u);
  EXPECT_EQ(&audio.PickShelemObligateAudio(160), &audio.PickShelemObligateAudio(135));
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
