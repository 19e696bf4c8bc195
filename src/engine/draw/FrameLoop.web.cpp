#include "engine/draw/FrameLoop.h"

#include <SDL2/SDL.h>
#include <emscripten/emscripten.h>
#include <emscripten/eventloop.h>
#include <emscripten/html5.h>

#include <cstdlib>

#include "engine/World.h"

namespace veloria {

namespace {

// The frames of a page. The browser calls each one when its display is ready, or after a while if the game rests.
class Frames {
 public:
  Frames(World& world, std::function<Pace()> run) : world_(world), run_(std::move(run)) {}

  void Begin() {
    world_.queue.WakeBy([this] { Wake(); });
    SDL_AddEventWatch(
        [](void* frames, SDL_Event*) {
          static_cast<Frames*>(frames)->Wake();
          return 0;
        },
        this);
    emscripten_runtime_keepalive_push();
    AskForNext();
  }

 private:
  void AskForNext() {
    emscripten_request_animation_frame(
        [](double time, void* frames) {
          static_cast<Frames*>(frames)->OnDisplayReady(time);
          return EM_FALSE;
        },
        this);
  }

  void OnDisplayReady(double milliseconds) {
    // Some displays are quicker than the game wants to be.
    const double least = pace_ == Pace::Half ? 30 : 14;
    if (milliseconds - last_ < least) return AskForNext();
    last_ = milliseconds;
    Run();
  }

  void Run() {
    rest_ = 0;
    pace_ = run_();
    if (world_.HasQuit()) std::exit(0);
    // Takes the cover away from the page as soon as there is something to see below it.
    if (pace_ != Pace::AtOnce && !std::exchange(isSeen_, true)) EM_ASM(Module['onFirstPicture']?.());
    if (pace_ != Pace::AtOnce && pace_ != Pace::Resting) return AskForNext();
    const auto run = [](void* frames) { static_cast<Frames*>(frames)->Run(); };
    rest_ = emscripten_set_timeout(run, pace_ == Pace::Resting ? 125 : 0, this);
  }

  // Ends a rest early, for the player's touch or a server's answer.
  void Wake() {
    if (pace_ != Pace::Resting || rest_ == 0) return;
    emscripten_clear_timeout(std::exchange(rest_, 0));
    AskForNext();
  }

  World& world_;
  const std::function<Pace()> run_;
  Pace pace_ = Pace::Usual;
  double last_ = 0;  // when the last frame began, in the browser's milliseconds
  int rest_ = 0;     // the browser's number for the timer that ends the present rest
  bool isSeen_ = false;
};

}  // namespace

void RunFrames(World& world, std::function<Pace()> runFrame) {
  static Frames frames(world, std::move(runFrame));
  frames.Begin();
}

// A page has a single core for everything.
std::chrono::nanoseconds LongestRendering() { return std::chrono::milliseconds(12); }

}  // namespace veloria
