/*
 * Turns the microphone's sound into encoded frames on a worker thread. The microphone and mixer
 * callbacks append samples to `heard` and `played`, `Work` feeds both to a SpeechCoder, and `Take`
 * hands over the finished `frames`. One mutex guards these three buffers, and it is free while the
 * coder works, so the callbacks don't wait for it. `Open` starts the thread last, and the
 * destructor of `Inside` ends both sources before it joins the thread.
 */
#include "net/voice/VoiceInput.h"

#include <atomic>
#include <condition_variable>
#include <thread>

#include "base/Log.h"
#include "engine/sound/Microphone.h"

namespace veloria::voice {

namespace {

constexpr std::size_t playedBlock = SoundClip::rate / 100 * 2;
// How many samples of the microphone may wait to be processed. If the computer is too slow and more are waiting, new
// ones are dropped.
constexpr std::size_t mostWaiting = SoundClip::rate;

// The limit is checked before the insertion, so a block is taken or dropped whole, and the buffer
// can pass the limit by less than one block.
void Put(std::vector<float>& waiting, std::span<const float> samples) {
  if (waiting.size() < mostWaiting) waiting.insert(waiting.end(), samples.begin(), samples.end());
}

}  // namespace

struct VoiceInput::Inside {
  ~Inside();
  void Work(const VoiceSettings& settings);

  Microphone microphone;
  std::thread thread;
  std::mutex mutex;  // protects the recorded sound, which several threads use
  std::condition_variable news;
  std::vector<float> heard;
  std::vector<float> played;
  std::vector<Frame> frames;
  bool isClosing = false;
  std::atomic<bool> isSpeech = false;
};

// Both are defined here because `unique_ptr` needs the complete type `Inside` to destroy it.
VoiceInput::VoiceInput() = default;
VoiceInput::~VoiceInput() = default;

bool VoiceInput::Open(const VoiceSettings& settings) {
  Close();
  auto inside = std::make_unique<Inside>();
  const bool isHeard = inside->microphone.Listen([&inside = *inside](std::span<const float> block) {
    {
      const std::scoped_lock lock(inside.mutex);
      Put(inside.heard, block);
    }
    inside.news.notify_one();
  });
  if (!isHeard) return false;
  Mixer::Get().SetListener([&inside = *inside](std::span<const float> samples) {
    const std::scoped_lock lock(inside.mutex);
    Put(inside.played, samples);
  });
  // The thread gets its own copy of the settings, as the caller's object may be gone before the
  // thread ends.
  inside->thread = std::thread([&inside = *inside, settings] { log::Guard("Voice", [&] { inside.Work(settings); }); });
  inside_ = std::move(inside);
  return true;
}

VoiceInput::Inside::~Inside() {
  if (!thread.joinable()) return;
  microphone.Stop();
  Mixer::Get().SetListener(nullptr);
  {
    const std::scoped_lock lock(mutex);
    // Set under the lock, so that it can't fall between the worker's check of its condition and
    // its sleep, where the notification would be lost.
    isClosing = true;
  }
  news.notify_one();
  thread.join();
}

void VoiceInput::Close() { inside_.reset(); }
bool VoiceInput::IsSpeech() const { return inside_ && inside_->isSpeech; }

std::vector<VoiceInput::Frame> VoiceInput::Take() {
  if (inside_ && !inside_->microphone.KeepOpen()) Close();
  if (!inside_) return {};
  const std::scoped_lock lock(inside_->mutex);
  return std::exchange(inside_->frames, {});
}

void VoiceInput::Inside::Work(const VoiceSettings& settings) {
  SpeechCoder coder(settings);
  std::vector<float> newlyHeard, newlyPlayed;
  while (true) {
    {
      std::unique_lock lock(mutex);
      // Played sound alone doesn't wake the worker. It stays in `played` until the microphone
      // delivers something.
      news.wait(lock, [&] { return isClosing || !heard.empty(); });
      if (isClosing) return;
      newlyHeard.swap(heard);
      newlyPlayed.insert(newlyPlayed.end(), played.begin(), played.end());
      played.clear();
    }
    std::size_t done = 0;
    for (; done + playedBlock <= newlyPlayed.size(); done += playedBlock) {
      coder.HearPlayed(std::span(newlyPlayed).subspan(done, playedBlock));
    }
    // Keeps the incomplete block for the next round: if a block had 960 samples, 2,500 would give
    // two blocks and leave 580.
    newlyPlayed.erase(newlyPlayed.begin(), newlyPlayed.begin() + static_cast<std::ptrdiff_t>(done));
    std::vector<Frame> coded = coder.Encode(newlyHeard);
    newlyHeard.clear();
    isSpeech = coder.IsSpeech();
    const std::scoped_lock lock(mutex);
    std::ranges::move(coded, std::back_inserter(frames));
  }
}

}  // namespace veloria::voice
