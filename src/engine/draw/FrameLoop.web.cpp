#include "engine/draw/FrameLoop.h"

#include <emscripten/emscripten.h>

#include <cstdlib>

#include "engine/World.h"

namespace veloria {

namespace {

struct Frames {
  World& world;
  std::function<Pace()> run;
};

void RunNext(void* frames) {
  const auto& [world, run] = *static_cast<const Frames*>(frames);
  run();
  if (!world.HasQuit()) return;
  emscripten_cancel_main_loop();
  std::exit(0);
}

}  // namespace

void RunFrames(World& world, std::function<Pace()> runFrame) {
  static Frames frames{world, std::move(runFrame)};
  emscripten_set_main_loop_arg(RunNext, &frames, 0, false);
}

}  // namespace veloria
