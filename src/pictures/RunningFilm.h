#pragma once

#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>

#include "engine/sound/Mixer.h"
#include "pictures/FilmReader.h"

namespace veloria {

// Reads and decodes a film on a thread of its own, a little ahead of what is being played. The thread ends by itself
// soon after the film is no longer needed.
class RunningFilm : public SoundStream {
 public:
  static std::shared_ptr<RunningFilm> Start(FilmSource source, bool isHeard, const FilmReader::View& view);
  void End();

  struct State {
    std::string problem;  // the error with which the film has ended; empty if there was none
    bool isOpen = false;
    bool hasSound = false;
    float length = 0;
    // The time in the film of the sound that is played next, if the film has sound.
    std::optional<float> heard;
    bool isLate = false;  // whether the next picture or the next piece of sound isn't decoded yet
    bool isRead = false;  // whether the film has no more pictures to show
  };
  State Look();
  // The picture for this time of the film, unless it was already taken. After a jump, the first picture is given at
  // once.
  std::optional<FilmReader::Picture> TakePicture(float time);

  void Seek(float seconds);

  // Gives the mixer the next samples of the film's sound. Called on the mixer's thread.
  void Read(std::span<float> out) override;

 private:
  explicit RunningFilm(const FilmReader::View& view) : view_(view) {}
  void Run(const FilmSource& source, bool isHeard);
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

}  // namespace veloria
