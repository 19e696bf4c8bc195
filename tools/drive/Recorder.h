#pragma once

#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/draw/Window.h"
#include "pictures/FilmWriter.h"

namespace veloria {

// Films what a game shows and lets hear while its script goes on.
class Recorder {
 public:
  // Pixels of the window from its upper edge; without a height, all of it.
  struct Strip {
    int top = 0;
    int height = 0;
  };
  Recorder(Window& window, const std::string& path, double seconds, Strip strip);
  // Also the film of a script that ended too soon can be seen.
  ~Recorder();

  // After each frame of the game. False when the film is as long as was wished.
  bool Frame();

 private:
  Window& window_;
  const Strip strip_;
  FilmWriter film_;
  int framesLeft_;
  std::mutex mutex_;
  std::vector<float> heard_;  // since the last picture; guarded by the mutex
};

}  // namespace veloria
