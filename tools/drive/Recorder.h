#pragma once

#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/draw/Window.h"
#include "ui/pictures/FilmWriter.h"

namespace veloria {

// Records a film with the picture and the sound of a game while its test script runs.
class Recorder {
 public:
  // The part of the window that is recorded: from which height, and how high, in pixels. If the height is 0, the whole
  // window is recorded.
  struct Strip {
    int top = 0;
    int height = 0;
  };
  Recorder(Window& window, const std::string& path, double seconds, Strip strip);
  // Completes the film's file, so that it can be watched even if the test script has failed.
  ~Recorder();

  // Must be called after each frame of the game. Gives false when the film is as long as it should be.
  bool Frame();

 private:
  Window& window_;
  const Strip strip_;
  const std::unique_ptr<FilmWriter> film_;
  int framesLeft_;
  std::mutex mutex_;
  // The sound that the game has played since the last picture of the film; protected by the mutex.
  std::vector<float> heard_;
};

}  // namespace veloria
