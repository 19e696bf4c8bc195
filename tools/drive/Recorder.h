#pragma once

#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/draw/Window.h"
#include "pictures/FilmWriter.h"

namespace veloria {

// Records a film with the picture and the sound of a game while its test script runs.
class Recorder {
 public:
  // The part of the window to record, in pixels from its upper edge. Without a height the whole window is recorded.
  struct Strip {
    int top = 0;
    int height = 0;
  };
  Recorder(Window& window, const std::string& path, double seconds, Strip strip);
  // Completes the film's file, so that it can also be watched when a script has failed.
  ~Recorder();

  // Must be called after each frame of the game. Gives false when the film has reached its wished length.
  bool Frame();

 private:
  Window& window_;
  const Strip strip_;
  FilmWriter film_;
  int framesLeft_;
  std::mutex mutex_;
  std::vector<float> heard_;  // the game's sound since the last recorded picture; guarded by the mutex
};

}  // namespace veloria
