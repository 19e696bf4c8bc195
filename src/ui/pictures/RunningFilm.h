#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/sound/Mixer.h"
#include "ui/pictures/FilmReader.h"

namespace veloria {

// A film that is being played. On a desktop it is read and decoded on a thread of its own, a little ahead of what is
// seen. In a browser the browser itself plays it, with its sound.
class RunningFilm : public SoundStream {
 public:
  static std::shared_ptr<RunningFilm> Start(FilmSource source, bool isHeard, const FilmReader::View& view);
  virtual void End() = 0;

  struct State {
    std::string problem;  // the error with which the film has ended; empty if there was none
    bool isOpen = false;
    bool hasSound = false;
    float length = 0;
    // The time that the film has reached, if it goes by a clock of its own: that of its sound, or the browser's.
    std::optional<float> heard;
    bool isLate = false;  // whether the next picture or the next piece of sound isn't decoded yet
    bool isRead = false;  // whether the film has no more pictures to show
  };
  virtual State Look() = 0;
  // The picture for this time of the film, unless it was already taken. After a jump, the first picture is given at
  // once.
  virtual std::optional<FilmReader::Picture> TakePicture(float time) = 0;

  virtual void Seek(float seconds) = 0;
  // Lets the film go on or stand still. On a desktop it stands still whenever nobody takes its pictures and its sound.
  virtual void GoOn(bool isWanted) {}
};

}  // namespace veloria
