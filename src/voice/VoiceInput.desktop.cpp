#include "voice/VoiceInput.h"

#include "base/Log.h"
#include "voice/VoiceCleaner.h"

namespace veloria::voice {

namespace {

constexpr std::size_t playedBlock = SoundClip::rate / 100 * 2;
// How many samples of the microphone may wait to be processed. If the computer is too slow and more are waiting, new
// ones are dropped.
constexpr std::size_t mostWaiting = SoundClip::rate;
// How long the player still counts as speaking after a pause has begun, in blocks of 10 milliseconds.
constexpr int speechHold = 30;

void Put(std::vector<float>& waiting, std::span<const float> samples) {
  if (waiting.size() < mostWaiting) waiting.insert(waiting.end(), samples.begin(), samples.end());
}

}  // namespace

bool VoiceInput::Open(const VoiceSettings& settings) {
  Close();
  isClosing_ = false;
  const bool isHeard = microphone_.Listen([this](std::span<const float> block) {
    {
      const std::scoped_lock lock(mutex_);
      Put(heard_, block);
    }
    news_.notify_one();
  });
  if (!isHeard) return false;
  Mixer::Get().SetListener([this](std::span<const float> samples) {
    const std::scoped_lock lock(mutex_);
    Put(played_, samples);
  });
  thread_ = std::thread([this, settings] { log::Guard("Voice", [&] { Work(settings); }); });
  return true;
}

void VoiceInput::Close() {
  if (!IsOpen()) return;
  microphone_.Stop();
  Mixer::Get().SetListener(nullptr);
  {
    const std::scoped_lock lock(mutex_);
    isClosing_ = true;
  }
  news_.notify_one();
  thread_.join();
  heard_.clear();
  played_.clear();
  frames_.clear();
  isSpeech_ = false;
}

std::vector<VoiceInput::Frame> VoiceInput::Take() {
  if (IsOpen() && !microphone_.KeepOpen()) Close();
  const std::scoped_lock lock(mutex_);
  return std::exchange(frames_, {});
}

void VoiceInput::Work(const VoiceSettings& settings) {
  VoiceCleaner cleaner(settings);
  VoiceEncoder encoder(settings);
  std::vector<float> heard, played, frame;
  int speech = 0;  // how many more blocks of recorded sound count as speech, even if the player is silent
  bool isFrameSpeech = false;
  while (true) {
    {
      std::unique_lock lock(mutex_);
      news_.wait(lock, [&] { return isClosing_ || !heard_.empty(); });
      if (isClosing_) return;
      heard.swap(heard_);
      played.insert(played.end(), played_.begin(), played_.end());
      played_.clear();
    }
    std::size_t done = 0;
    for (; done + playedBlock <= played.size(); done += playedBlock) {
      cleaner.HearPlayed(std::span(played).subspan(done, playedBlock));
    }
    played.erase(played.begin(), played.begin() + static_cast<std::ptrdiff_t>(done));
    for (std::size_t at = 0; at < heard.size(); at += Microphone::blockSize) {
      frame.resize(frame.size() + VoiceCleaner::blockSize);
      const std::span clean = std::span(frame).last(VoiceCleaner::blockSize);
      speech = cleaner.Clean(std::span(heard).subspan(at, Microphone::blockSize), clean) ? speechHold : speech - 1;
      isSpeech_ = speech > 0;
      isFrameSpeech |= speech > 0;
      if (frame.size() < encoder.FrameLength()) continue;
      Frame coded{encoder.Encode(frame), std::exchange(isFrameSpeech, false)};
      frame.clear();
      const std::scoped_lock lock(mutex_);
      frames_.push_back(std::move(coded));
    }
    heard.clear();
  }
}

}  // namespace veloria::voice
