#include "ui/pictures/RunningFilm.h"

#include <signal.h>

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/sound/SoundClip.h"

namespace veloria {

namespace {

constexpr std::size_t picturesAhead = 4;
// How many sound samples are decoded in advance: half a second, left and right.
constexpr std::size_t samplesAhead = SoundClip::rate;

// Counts the threads that read films. When the program ends, it waits a moment for these threads, because the objects
// that they use are destroyed afterwards.
class FilmThreads {
 public:
  static FilmThreads& Get() {
    static FilmThreads threads;
    return threads;
  }
  ~FilmThreads() {
    std::unique_lock lock(mutex_);
    end_.wait_for(lock, std::chrono::seconds(2), [this] { return count_ == 0; });
  }
  void Begin() {
    const std::lock_guard lock(mutex_);
    ++count_;
  }
  void End() {
    const std::lock_guard lock(mutex_);
    --count_;
    end_.notify_all();
  }

 private:
  std::mutex mutex_;
  std::condition_variable end_;
  int count_ = 0;
};

// Reads and decodes a film on a thread of its own, a little ahead of what is being played. The thread ends by itself
// soon after the film is no longer needed.
class DecodedFilm : public RunningFilm {
 public:
  explicit DecodedFilm(const FilmReader::View& view) : view_(view) {}
  void Run(const FilmSource& source, bool isHeard);
  void End() override;
  State Look() override;
  std::optional<FilmReader::Picture> TakePicture(float time) override;
  void Seek(float seconds) override;
  // Gives the mixer the next samples of the film's sound. Called on the mixer's thread.
  void Read(std::span<float> out) override;

 private:
  // The thread's loop: decodes pictures and sound until enough is ready or the film is no longer needed.
  void Work(FilmReader& reader);
  bool NeedsSound() const;
  bool NeedsPicture() const;

  std::atomic<bool> isEnding_ = false;
  std::mutex mutex_;  // protects the film's state and its decoded pictures and sound, which several threads use
  std::condition_variable change_;
  State state_;
  FilmReader::View view_;
  // The time to which the film should jump; empty once the decoding thread has done so.
  std::optional<float> wantedTime_;
  std::deque<FilmReader::Picture> pictures_;
  // Whether the next picture is the first one since the film's beginning or since a jump to another time.
  bool isFirst_ = true;
  std::vector<float> samples_;
  std::size_t heardSamples_ = 0;  // how many of the decoded sound samples were already played
  float soundStart_ = 0;          // the time in the film at which the decoded sound samples begin
  bool isSoundRead_ = true;
};

void DecodedFilm::End() {
  isEnding_ = true;
  // Locks the mutex for a moment. Otherwise the film's thread could miss the notification if it was just about to wait.
  {
    const std::lock_guard lock(mutex_);
  }
  change_.notify_all();
}

void DecodedFilm::Run(const FilmSource& source, bool isHeard) {
  try {
    const auto reader = FilmReader::Open(source, isHeard, [this] { return isEnding_.load(); });
    {
      const std::lock_guard lock(mutex_);
      state_.isOpen = true;
      state_.hasSound = reader->HasSound();
      state_.length = reader->Length();
      isSoundRead_ = !state_.hasSound;
    }
    while (!isEnding_) Work(*reader);
  } catch (const std::exception& error) {
    const std::lock_guard lock(mutex_);
    state_.problem = error.what();
  }
}

bool DecodedFilm::NeedsSound() const { return !isSoundRead_ && samples_.size() - heardSamples_ < samplesAhead; }
bool DecodedFilm::NeedsPicture() const { return !state_.isRead && pictures_.size() < picturesAhead; }

void DecodedFilm::Work(FilmReader& reader) {
  std::unique_lock lock(mutex_);
  change_.wait(lock, [this] { return isEnding_ || wantedTime_ || NeedsSound() || NeedsPicture(); });
  if (isEnding_) return;
  if (const auto time = std::exchange(wantedTime_, {})) {
    lock.unlock();
    reader.Seek(*time);
    return;
  }
  // After the start or a jump, decodes the first picture before any sound, so that the player sees it soon.
  const bool isSoundNext = NeedsSound() && !(isFirst_ && pictures_.empty() && NeedsPicture());
  const FilmReader::View view = view_;
  lock.unlock();
  auto sound = isSoundNext ? reader.NextSound() : std::nullopt;
  auto picture = isSoundNext ? std::nullopt : reader.NextPicture(view);
  lock.lock();
  // Drops the decoded picture or sound if the player has jumped to another time of the film meanwhile.
  if (wantedTime_) return;
  if (!isSoundNext) {
    if (!picture) state_.isRead = true;
    if (picture) pictures_.push_back(*std::move(picture));
    return;
  }
  if (!sound) {
    isSoundRead_ = true;
    return;
  }
  samples_.erase(samples_.begin(), samples_.begin() + static_cast<std::ptrdiff_t>(heardSamples_));
  soundStart_ = samples_.empty() ? sound->start : soundStart_ + static_cast<float>(heardSamples_ / 2) / SoundClip::rate;
  heardSamples_ = 0;
  samples_.insert(samples_.end(), sound->samples.begin(), sound->samples.end());
}

RunningFilm::State DecodedFilm::Look() {
  const std::lock_guard lock(mutex_);
  State state = state_;
  if (state.hasSound && !(isSoundRead_ && heardSamples_ == samples_.size())) {
    state.heard = soundStart_ + static_cast<float>(heardSamples_ / 2) / SoundClip::rate;
  }
  state.isLate = (pictures_.empty() && !state.isRead) || (!isSoundRead_ && heardSamples_ == samples_.size());
  state.isRead = state.isRead && pictures_.empty();
  return state;
}

std::optional<FilmReader::Picture> DecodedFilm::TakePicture(float time) {
  std::optional<FilmReader::Picture> seen;
  {
    const std::lock_guard lock(mutex_);
    while (!pictures_.empty() && (isFirst_ || pictures_.front().start <= time)) {
      seen = std::move(pictures_.front());
      pictures_.pop_front();
      isFirst_ = false;
    }
  }
  if (seen) change_.notify_all();
  return seen;
}

void DecodedFilm::Seek(float seconds) {
  {
    const std::lock_guard lock(mutex_);
    wantedTime_ = seconds;
    pictures_.clear();
    samples_.clear();
    heardSamples_ = 0;
    soundStart_ = seconds;
    isFirst_ = true;
    state_.isRead = false;
    isSoundRead_ = !state_.hasSound;
  }
  change_.notify_all();
}

void DecodedFilm::Read(std::span<float> out) {
  bool isLow = false;
  {
    const std::lock_guard lock(mutex_);
    const std::size_t count = std::min(out.size(), samples_.size() - heardSamples_);
    std::copy_n(samples_.begin() + static_cast<std::ptrdiff_t>(heardSamples_), count, out.begin());
    heardSamples_ += count;
    isLow = NeedsSound();
  }
  if (isLow) change_.notify_all();
}

}  // namespace

std::shared_ptr<RunningFilm> RunningFilm::Start(FilmSource source, bool isHeard, const FilmReader::View& view) {
  auto film = std::make_shared<DecodedFilm>(view);
  FilmThreads::Get().Begin();
  std::thread([film, source = std::move(source), isHeard]() mutable {
    // Blocks all signals on this thread, because the main thread handles them.
    sigset_t all;
    sigfillset(&all);
    pthread_sigmask(SIG_BLOCK, &all, nullptr);
    film->Run(source, isHeard);
    film.reset();
    source = {};
    FilmThreads::Get().End();
  }).detach();
  return film;
}

}  // namespace veloria
