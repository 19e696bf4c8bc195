/*
 * Opens the window in a browser at the size of the usable display area and stores no place. The
 * first opening also hands the page two callbacks, which feed back gestures and changes of
 * visibility into the window as ordinary input and events.
 */
#include "engine/draw/WindowPlace.h"

#include <SDL2/SDL.h>
#include <emscripten/emscripten.h>

#include "engine/draw/Window.h"

// clang-format off
EM_JS(void, veloriaServeGestures, (), {
  Module.serveGestures(() => _GoBackInVeloria(), (isSeen) => _ShowVeloria(isSeen));
});
// clang-format on

// The way back is the Escape key.
extern "C" EMSCRIPTEN_KEEPALIVE void GoBackInVeloria() {
  using Kind = veloria::RawInput::Kind;
  veloria::Window& window = *veloria::Window::Find();
  window.PassOn({.kind = Kind::KeyDown, .text = "Escape"});
  // Without the release, `Input` would keep Escape among its held keys, and the next way back
  // would have no effect.
  window.PassOn({.kind = Kind::KeyUp, .text = "Escape"});
}

extern "C" EMSCRIPTEN_KEEPALIVE void ShowVeloria(bool isSeen) {
  SDL_Event event{.type = static_cast<Uint32>(isSeen ? SDL_APP_DIDENTERFOREGROUND : SDL_APP_WILLENTERBACKGROUND)};
  veloria::Window::Find()->HandleEvent(event);
}

namespace veloria {

// The page gives the game all of its room.
void WindowPlace::ChooseDesktop() {}
bool WindowPlace::IsOnWayland() { return false; }
SDL_Window* WindowPlace::Open(const char* title, std::uint32_t flags) {
  // This size remains if SDL can't report the bounds.
  SDL_Rect page{0, 0, 720, 1280};
  SDL_GetDisplayUsableBounds(0, &page);
  SDL_Window* const window = SDL_CreateWindow(title, 0, 0, page.w, page.h, flags);
  static bool isServed = false;
  // A second call of `Open` doesn't register the callbacks again.
  if (!std::exchange(isServed, true)) veloriaServeGestures();
  return window;
}
void WindowPlace::Keep(SDL_Window*) {}

}  // namespace veloria
