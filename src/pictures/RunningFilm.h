#pragma once

#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>

#include "engine/sound/Mixer.h"
#include "pictures/FilmReader.h"

namespace veloria {

// A film that a thread of its own reads and unpacks, a little ahead of what is seen and heard. The thread ends soon
// after nobody wants the film any more; nobody ever waits for it.
class RunningFilm : public SoundStream {
 public:
  static std::shared_ptr<RunningFilm> Start(FilmSource source, bool isHeard, const FilmReader::View& view);
  void End();

  struct State {
    std::string problem;  // the film has ended with it
    bool isOpen = false;
    bool hasSound = false;
    float length = 0;
    // The time of what is heard next; none when there is nothing to hear.
    std::optional<float> heard;
    bool isLate = false;  // what comes next isn't there yet
    bool isRead = false;  // no more pictures will come
  };
  State Look();
  // The picture that is seen at this time, unless it was taken before. After a jump the first one is seen at once.
  std::optional<FilmReader::Picture> TakePicture(float time);

  void Seek(float seconds);

  // The mixer's thread hears it.
  void Read(std::span<float> out) override;

 private:
  explicit RunningFilm(const FilmReader::View& view) : view_(view) {}
  void Run(const FilmSource& source, bool isHeard);
  // One piece of work after the other, until there is enough or nobody wants any.
  void Work(FilmReader& reader);
  bool NeedsSound() const;
  bool NeedsPicture() const;

  std::atomic<bool> isEnding_ = false;
  std::mutex mutex_;  // guards all below
  std::condition_variable change_;
  State state_;
  FilmReader::View view_;
  std::optional<float> wantedTime_;  // a jump that the thread has yet to make
  std::deque<FilmReader::Picture> pictures_;
  bool isFirst_ = true;  // the next picture is the first one since the beginning or a jump
  std::vector<float> samples_;
  std::size_t heardSamples_ = 0;  // of those
  float soundStart_ = 0;          // of the first of them
  bool isSoundRead_ = true;
};

}  // namespace veloria
