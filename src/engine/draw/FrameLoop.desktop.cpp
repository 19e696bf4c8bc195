#include "engine/draw/FrameLoop.h"

#include <SDL2/SDL.h>

#include <chrono>

#include "engine/World.h"

namespace veloria {

void RunFrames(World& world, std::function<Pace()> runFrame) {
  using Clock = std::chrono::steady_clock;
  constexpr std::chrono::microseconds usual{16'667};
  world.queue.WakeBy([] {
    SDL_Event event{.type = SDL_USEREVENT};
    SDL_PushEvent(&event);
  });
  while (!world.HasQuit()) {
    const auto now = Clock::now();
    const Pace pace = runFrame();
    if (pace == Pace::AtOnce) continue;
    if (pace == Pace::Resting) {
      SDL_WaitEventTimeout(nullptr, 125);
      // The wait leaves a mark in the queue of events, at which the next frame would stop reading: before the tap.
      SDL_FlushEvent(SDL_POLLSENTINEL);
    }
    // Waits until the next frame is due, but takes answers of the servers at once. Usually the display has already made
    // the game wait, but not for still screens, and not long enough if the display is very quick.
    const auto due = now + (pace == Pace::Usual ? usual : usual * 2);
    if (due - Clock::now() > std::chrono::milliseconds(2)) world.queue.DrainUntil(due);
  }
  world.queue.WakeBy(nullptr);
}

bool IsWindowHidden() { return false; }

// Rendering on all cores is so quick that a page appears at once, as a whole.
std::chrono::nanoseconds LongestRendering() { return std::chrono::nanoseconds::max(); }

}  // namespace veloria
