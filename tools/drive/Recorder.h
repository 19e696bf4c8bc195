#pragma once

#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/draw/Window.h"
#include "pictures/FilmWriter.h"

namespace veloria {

// Records a film of what a game shows and plays while its script goes on.
class Recorder {
 public:
  // The part of the window to record, in pixels from its upper edge; without a height, all of it.
  struct Strip {
    int top = 0;
    int height = 0;
  };
  Recorder(Window& window, const std::string& path, double seconds, Strip strip);
  // Finishes the film, so that it can also be seen when a script has failed.
  ~Recorder();

  // Must be called after each frame of the game. False when the film is as long as was wished.
  bool Frame();

 private:
  Window& window_;
  const Strip strip_;
  FilmWriter film_;
  int framesLeft_;
  std::mutex mutex_;
  std::vector<float> heard_;  // the sound since the last picture; guarded by the mutex
};

}  // namespace veloria
