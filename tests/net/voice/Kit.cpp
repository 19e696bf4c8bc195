#include <gmock/gmock.h>
#include <unistd.h>

#include <cstdlib>

#include "base/Error.h"
#include "engine/sound/Microphone.h"
#include "net/voice/DataUtil.h"
#include "net/voice/VoiceKitComms.h"

namespace veloria::voice {
namespace {

class VoiceKit : public testing::Test {
 protected:
  // Uses a sound driver for tests, whose microphone records silence. The tests add speech to it.
  void SetUp() override { setenv("SDL_AUDIODRIVER", "dummy", 1); }

  // Says something into the microphone for so many seconds, and returns the voice packets that the game would send.
  static std::vector<VoiceInput::Frame> Speak(float seconds) {
    VoiceSettings settings{.quality = Amount::Low, .frameSize = FrameSize::Large};
    VoiceInput input;
    EXPECT_TRUE(input.Open(settings));
    Microphone::SimulateBeeps(seconds);
    std::vector<VoiceInput::Frame> frames;
    const auto wanted = static_cast<std::size_t>(seconds / 0.06f);
    for (int i = 0; i < 2000 && frames.size() < wanted; ++i) {
      usleep(5000);
      for (VoiceInput::Frame& frame : input.Take()) frames.push_back(std::move(frame));
    }
    return frames;
  }
  static float Loudest(RemoteVoice& voice, int milliseconds) {
    std::vector<float> out(static_cast<std::size_t>(SoundClip::rate * milliseconds / 1000 * 2));
    voice.Read(out);
    return std::ranges::max(out);
  }
};

TEST_F(VoiceKit, SpeechGoesThroughSmallPackets) {
  const std::vector<VoiceInput::Frame> frames = Speak(1.5f);
  ASSERT_GE(frames.size(), 20u);
  EXPECT_GE(std::ranges::count_if(frames, &VoiceInput::Frame::isSpeech), 10);
  RemoteVoice voice;
  voice.isSpeaking = true;
  float loudest = 0;
  std::uint16_t number = 0;
  for (const VoiceInput::Frame& frame : frames) {
    EXPECT_LT(frame.sound.size(), 190u);
    // Leaves out the seventh voice packet, as if it had got lost. The player who listens must still hear something in
    // its place.
    if (++number != 7) voice.Add(number, frame.sound);
    loudest = std::max(loudest, Loudest(voice, 60));
  }
  EXPECT_GT(loudest, 0.05f);
  EXPECT_GT(voice.recorder.GetPlayerVoiceData()->size(), 1000u);
  // The recorder gives out each piece of recorded speech only once, so a second call returns nothing.
  EXPECT_EQ(voice.recorder.GetPlayerVoiceData(), "");
}

TEST_F(VoiceKit, TheBufferBeginsWithTwoPacketsAndDropsTheOldestOfFive) {
  const std::vector<VoiceInput::Frame> frames = Speak(0.6f);
  RemoteVoice voice;
  voice.Add(1, frames[0].sound);
  Loudest(voice, 20);
  EXPECT_EQ(voice.Waiting(), 1u);
  voice.Add(2, frames[1].sound);
  Loudest(voice, 20);
  EXPECT_EQ(voice.Waiting(), 1u);
  for (std::uint16_t i = 3; i < 10; ++i) voice.Add(i, frames[i].sound);
  EXPECT_EQ(voice.Waiting(), 4u);
  Loudest(voice, 1000);
  EXPECT_EQ(voice.Waiting(), 0u);
  voice.Add(10, {});  // if the sound of a voice packet can't be decoded, the listener hears silence
  voice.Add(11, {1, 2, 3});
  Loudest(voice, 100);
}

TEST_F(VoiceKit, AnOpenMicrophoneSendsOnlyWhenItMayAndWhenItSpeaksToSomebody) {
  const VoiceSettings settings;
  VoiceKitComms kit("Farhad", settings);
  kit.SetMuted(false);
  const std::tuple<ActivationMode, ChannelType, bool> cases[] = {{ActivationMode::None, ChannelType::Room, false},
                                                                 {ActivationMode::Open, ChannelType::None, false},
                                                                 {ActivationMode::Open, ChannelType::Room, true}};
  for (const auto& [mode, type, isSent] : cases) {
    kit.activationMode = mode;
    kit.channelType = type;
    std::size_t sounds = 0;
    for (int i = 0; i < (isSent ? 2000 : 50) && sounds == 0; ++i) {
      usleep(5000);
      sounds += kit.TakeSounds().size();
    }
    EXPECT_EQ(sounds > 0, isSent) << static_cast<int>(mode) << static_cast<int>(type);
  }
}

TEST(RemoteVoiceRecorder, KeepsTheLatestAndCountsAFewSamplesAsNothing) {
  RemoteVoiceRecorder recorder;
  recorder.Hear(std::vector<float>(99, 0.5f));
  EXPECT_EQ(recorder.GetPlayerVoiceData(), "");
  recorder.Hear(std::vector<float>(100, 0.5f));
  EXPECT_GT(recorder.GetPlayerVoiceData()->size(), 0u);
  for (int i = 0; i < 3; ++i) recorder.Hear(std::vector<float>(RemoteVoiceRecorder::maxBufferSize / 2));
  EXPECT_EQ(recorder.StreamLength(), "2.0 MB");
}

TEST(DataUtil, SizesInWords) {
  const std::tuple<std::int64_t, int, const char*> cases[] = {{500, 1, "500.0 bytes"}, {1536, 1, "1.5 KB"},
                                                              {1023, 1, "1.0 KB"},     {1048576, 1, "1.0 MB"},
                                                              {0, 1, "0.0 bytes"},     {-1536, 1, "-1.5 KB"}};
  for (const auto& [size, decimals, text] : cases) EXPECT_EQ(DataUtil::SizeSuffix(size, decimals), text);
  EXPECT_THROW(DataUtil::SizeSuffix(10, -1), Error);
}

}  // namespace
}  // namespace veloria::voice
