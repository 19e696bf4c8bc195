/*
 * Checks how sounds are mixed, faded and silenced, and which sound files are refused. Tests start
 * sounds on an AudioSource, or add a Voice to the Mixer themselves, and then let time pass with
 * Advance or by mixing into a buffer. Most sounds have one constant level, so the loudest sample
 * tells at once which of them are heard, and a jump between samples shows a sound that was cut
 * off. Reading the output takes time as well: each call of Loudest or HighestStep moves the sounds
 * on, so the order of the checks matters.
 */
#include "engine/sound/AudioSource.h"

#include "engine/sound/Song.h"

#include "tests/engine/Fixture.h"

namespace veloria {
namespace {

// Tests of playing sounds, without a sound card. Time passes for the sounds only when a test says so, so each moment
// can be checked.
class AudioSourceTest : public WorldTest {
 protected:
  static Sound Tone(float seconds, float level = 0.5f) {
    return SoundClip::FromSamples(std::vector<float>(static_cast<std::size_t>(seconds * SoundClip::rate), level), 1,
                                  SoundClip::rate);
  }
  static float Loudest() {
    // The channels alternate in the buffer, so this is 1024 moments of sound, by which the sounds
    // move on.
    std::vector<float> out(2048);
    Mixer::Get().Mix(out);
    return *std::max_element(out.begin(), out.end());
  }
  // Plays a tenth of a second, and gives the largest difference between two samples that follow each other. `last` is
  // the sample before them.
  static float HighestStep(float last) {
    // A fifth of the rate, as there are two channels: that makes a tenth of a second.
    std::vector<float> out(SoundClip::rate / 5);
    Mixer::Get().Mix(out);
    float highest = 0;
    for (std::size_t i = 0; i < out.size(); i += 2) {
      // The loop looks at one channel only. exchange gives the sample before and keeps the present
      // one for the next round. With `last` at 0.5, the samples 0.5 and 0.4 give steps of 0 and
      // 0.1.
      highest = std::max(highest, std::abs(out[i] - std::exchange(last, out[i])));
    }
    return highest;
  }
  AudioSource& source = Object::Create("source").Add<AudioSource>();
};

TEST_F(AudioSourceTest, KeepsItsPlaceAfterTheEndButNotAfterAStop) {
  source.clip = Tone(0.2f);
  source.Play();
  Mixer::Get().Advance(0.1);
  EXPECT_TRUE(source.IsPlaying());
  EXPECT_NEAR(source.Position(), 0.1f, 0.01f);
  // 0.3 seconds have passed in all, more than the clip has, so the position stays at its end, 0.2.
  Mixer::Get().Advance(0.2);
  EXPECT_FALSE(source.IsPlaying());
  EXPECT_NEAR(source.Position(), 0.2f, 0.01f);
  source.Stop();
  EXPECT_EQ(source.Position(), 0);
}

TEST_F(AudioSourceTest, ShortSoundsOverlapAndObeyTheirGroup) {
  // Two separate clips, so their levels add up to 0.5.
  source.PlayOneShot(Tone(1, 0.25f));
  source.PlayOneShot(Tone(1, 0.25f));
  EXPECT_NEAR(Loudest(), 0.5f, 0.02f);
  Mixer::Get().SetGroupVolume(SoundGroup::Effects, -80);
  // Exactly 0 is expected: at -80 a group is silent, not just very faint.
  EXPECT_EQ(Loudest(), 0);
  Mixer::Get().SetGroupVolume(SoundGroup::Effects, 0);
  EXPECT_TRUE(source.IsPlaying());
  source.GetObject().SetActive(false);
  Mixer::Get().Advance(0.05);
  EXPECT_EQ(Loudest(), 0);
}

TEST_F(AudioSourceTest, TheSameSoundTwiceAtOnceIsNoLouder) {
  const Sound coin = Tone(1, 0.2f);
  // Nothing is mixed between these three calls, so they begin at the same moment and count as one,
  // at 0.2.
  for (int i = 0; i < 3; ++i) source.PlayOneShot(coin);
  EXPECT_NEAR(Loudest(), 0.2f, 0.01f);
  source.PlayOneShot(Tone(1, 0.1f));
  EXPECT_NEAR(Loudest(), 0.3f, 0.01f) << "another one";
  source.PlayOneShot(coin);
  // Loudest has moved time on since the first coin, so this one is added: 0.2 + 0.1 + 0.2.
  EXPECT_NEAR(Loudest(), 0.5f, 0.01f) << "a moment later";
}

TEST_F(AudioSourceTest, MusicNeverBreaksOff) {
  constexpr float level = 0.5f, gentle = 0.001f;
  source.group = SoundGroup::Music;
  source.clip = Tone(10, level);
  source.Play();
  Mixer::Get().Advance(0.1);
  const float position = source.Position();
  {
    const Mixer::Hush film = Mixer::Get().RestMusic();
    // A hard cut from 0.5 to 0 would be a step of 0.5. Below 0.001, the change must be spread over
    // at least 500 samples.
    EXPECT_LT(HighestStep(level), gentle);
    EXPECT_EQ(Loudest(), 0);
  }
  // The music stood still during the film. It may have moved only by the tenth of a second in
  // which it faded.
  EXPECT_NEAR(source.Position(), position, 0.11f);
  EXPECT_LT(HighestStep(0), gentle);
  EXPECT_NEAR(Loudest(), level, 0.01f);
  {
    const Mixer::Hush microphone = Mixer::Get().HushAroundMicrophone();
    // The Hush lasts as long as its variable, so the music comes back when the block ends.
    EXPECT_LT(HighestStep(level), gentle);
    EXPECT_EQ(Loudest(), 0);
  }
  EXPECT_LT(HighestStep(0), gentle);
  source.Stop();
  // The source counts as stopped at once, while the mixer still plays the fade that the next line
  // measures.
  EXPECT_FALSE(source.IsPlaying());
  EXPECT_LT(HighestStep(level), gentle);
  EXPECT_EQ(Loudest(), 0);
}

TEST_F(AudioSourceTest, MusicMakesRoomSlowlyAndGoesOnWhereItStood) {
  constexpr float level = 0.5f, gentle = 0.0001f;
  source.group = SoundGroup::Music;
  source.clip = Tone(30, level);
  source.Play();
  Mixer::Get().Advance(0.1);
  // No frames run in this test, so LateUpdate is called by hand to pass the wish on.
  const auto makeRoom = [&](bool isResting) {
    source.isResting = isResting;
    source.LateUpdate();
  };
  makeRoom(true);
  EXPECT_LT(HighestStep(level), gentle);
  Mixer::Get().Advance(0.6);
  // The fade has run for 0.7 seconds, a tenth of them in HighestStep, and is about halfway.
  EXPECT_NEAR(Loudest(), level / 2, 0.05f);
  EXPECT_FALSE(source.HasMadeRoom());
  Mixer::Get().Advance(0.8);
  EXPECT_TRUE(source.HasMadeRoom());
  const float position = source.Position();
  // This is longer than the whole clip of 30 seconds. If the music went on unheard, it would have
  // ended and the position below couldn't match.
  Mixer::Get().Advance(60);
  EXPECT_EQ(Loudest(), 0);
  makeRoom(false);
  EXPECT_LT(HighestStep(0), gentle);
  EXPECT_NEAR(source.Position(), position, 0.11f);
  Mixer::Get().Advance(1.5);
  EXPECT_NEAR(Loudest(), level, 0.01f);

  // A film or a microphone silences the music at once, even while that makes room, and it isn't heard again after them.
  makeRoom(true);
  {
    const Mixer::Hush film = Mixer::Get().RestMusic();
    Mixer::Get().Advance(0.05);
    EXPECT_EQ(Loudest(), 0);
  }
  EXPECT_EQ(Loudest(), 0);
  source.Play();
  Mixer::Get().Advance(1);
  EXPECT_EQ(source.Position(), 0) << "what begins meanwhile waits, too";
}

TEST_F(AudioSourceTest, AStreamThatLeavesFadesOut) {
  struct Film : SoundStream {
    // A stream that never ends by itself, so only the voice's own flags can finish it.
    void Read(std::span<float> out) override { std::ranges::fill(out, 0.25f); }
  };
  const auto film = std::make_shared<Voice>();
  film->stream = std::make_shared<Film>();
  film->isPlaying = true;
  Mixer::Get().Add(film);
  EXPECT_EQ(Loudest(), 0.25f);
  // Asks for a fade. The mixer clears `isPlaying` itself once the voice is silent.
  film->isLeaving = true;
  EXPECT_LT(HighestStep(0.25f), 0.001f);
  EXPECT_EQ(Loudest(), 0);
  EXPECT_FALSE(film->isPlaying);
}

template <typename Number>
std::string Bytes(Number number) {
  return {reinterpret_cast<const char*>(&number), sizeof number};
}

std::string Wav(std::uint32_t rate, std::uint32_t samples) {
  // 36 is what follows the size field before the samples: 4 for "WAVE", 24 for the format and 8
  // for the head of the data. Each sample takes 2 bytes, with one channel of 16 bits.
  return "RIFF" + Bytes(36 + samples * 2) + "WAVEfmt " + Bytes(16u) + Bytes(std::uint16_t{1}) +
         Bytes(std::uint16_t{1}) + Bytes(rate) + Bytes(rate * 2) + Bytes(std::uint16_t{2}) + Bytes(std::uint16_t{16}) +
         "data" + Bytes(samples * 2) + std::string(samples * 2, '\0');
}

// An MP3 file with silence, at 8 kbit/s.
std::string Mp3(int seconds) {
  const std::string frame = "\xFF\xE3\x18\xC0" + std::string(68, '\0');
  std::string bytes;
  // At 8 kbit/s a second takes 1000 bytes, so a frame of 4 + 68 = 72 bytes lasts 72 ms. 20 seconds
  // need 277 frames.
  for (int i = 0; i < seconds * 1000 / 72; ++i) bytes += frame;
  return bytes;
}

TEST_F(AudioSourceTest, ASongWaitsWhileNobodyCanHearIt) {
  struct Hum : SoundStream {
    // Raises the level with each call, so the level tells how often the mixer has read the stream.
    void Read(std::span<float> out) override { std::ranges::fill(out, level += 0.1f); }
    bool CanWait() const override { return true; }
    float level = 0;
  };
  source.group = SoundGroup::Music;
  source.PlayStream(std::make_shared<Hum>());
  Mixer::Get().Advance(1);  // without a sound card
  EXPECT_NEAR(Loudest(), 0.1f, 0.01f);
  Mixer::Get().SetGroupVolume(SoundGroup::Music, -80);
  EXPECT_EQ(Loudest(), 0);
  Mixer::Get().SetGroupVolume(SoundGroup::Music, 0);
  // Only the second reading: neither the second without a sound card nor the mixing at -80 took
  // anything from the song.
  EXPECT_NEAR(Loudest(), 0.2f, 0.01f);
  source.Stop();
  Mixer::Get().Advance(1);  // lets the song fade out
}

TEST(SoundClipTest, SoundThatWouldTakeTooMuchIsRefused) {
  EXPECT_NEAR(SoundClip::Decode(Wav(8000, 8000), 30)->Length(), 1, 0.1f);
  EXPECT_NEAR(SoundClip::Decode(Mp3(20), 30)->Length(), 20, 0.5f);
  const auto begin = std::chrono::steady_clock::now();
  // At a rate of 1, a file of 2 MB claims to last a million seconds. The next one lasts 1,000,000
  // / 8000 = 125 seconds.
  EXPECT_THROW(SoundClip::Decode(Wav(1, 1'000'000), 30), Error);
  EXPECT_THROW(SoundClip::Decode(Wav(8000, 1'000'000), 30), Error);
  EXPECT_THROW(SoundClip::Decode(Mp3(32 * 60), 30), Error);
  // The refusals together must stay under a second, so they can't first unpack such files in full.
  EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(1));
}

TEST(SongTest, WhatHoldsNothingIsSilent) {
  Song song({Tune("no music"), Tune("")});
  std::vector<float> heard(2048);
  // Each of the three calls has to return, and the buffer must hold zeros after the last.
  for (int i = 0; i < 3; ++i) song.Read(heard);
  EXPECT_EQ(heard, std::vector<float>(2048));
}

TEST(SoundClipTest, WhatIsntANumberIsSilent) {
  constexpr float none = std::numeric_limits<float>::quiet_NaN();
  const auto clip = SoundClip::FromSamples({0.5f, none, std::numeric_limits<float>::infinity()}, 1, SoundClip::rate);
  // Three samples of one channel become six, as each is doubled for left and right. A NaN must not
  // get into the mix, because any sum with it is NaN again.
  EXPECT_EQ(clip->samples, (std::vector<float>{0.5f, 0.5f, 0, 0, 0, 0}));
}

TEST_F(AudioSourceTest, OnlyPeopleAreHeardWhileAMicrophoneIsOpen) {
  struct Hum : SoundStream {
    // Fills only the first half of the buffer, which is enough for Loudest to find the level.
    void Read(std::span<float> out) override { std::ranges::fill(out.first(out.size() / 2), 0.25f); }
  };
  const auto person = std::make_shared<Voice>();
  person->stream = std::make_shared<Hum>();
  person->isPlaying = true;
  person->group = SoundGroup::People;
  Mixer::Get().Add(person);
  source.PlayOneShot(Tone(1, 0.5f));
  EXPECT_NEAR(Loudest(), 0.75f, 0.02f);
  Mixer::Hush microphone = Mixer::Get().HushAroundMicrophone();
  const Mixer::Hush another = Mixer::Get().HushAroundMicrophone();
  // Gives up one of two, so the hush must last until `another` goes as well.
  microphone.reset();
  // Music and effects are silent while a microphone is open. Waits long enough to notice if they came back although one
  // of two microphones is still open.
  Mixer::Get().Advance(0.1);
  EXPECT_NEAR(Loudest(), 0.25f, 0.02f);
  Mixer::Get().Advance(60);  // lets a minute pass, to check that a streamed sound doesn't end by itself
  EXPECT_TRUE(person->isPlaying);
  // Clearing the flag directly silences the voice at once, without the fade that `isLeaving`
  // brings.
  person->isPlaying = false;
  EXPECT_EQ(Loudest(), 0);
}

}  // namespace
}  // namespace veloria
