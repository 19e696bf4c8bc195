#include "engine/draw/WindowPlace.h"

#include <SDL2/SDL.h>
#include <emscripten/emscripten.h>

#include "engine/draw/Window.h"

// clang-format off
// What a browser does by itself with a phone's gestures, and what the game wants instead.
EM_JS(void, veloriaServePhone, (), {
  // The way back is the Escape key. A browser goes back to an earlier entry of the page's history, and counts only
  // entries that were made while the player touched the page. So each touch leaves a few: as many pages can be left one
  // after the other before the next touch.
  const mostSteps = 6;
  let steps = history.state?.steps ?? 0;
  history.replaceState({ steps }, "");
  window.addEventListener('touchend', () => {
    while (steps < mostSteps) history.pushState({ steps: ++steps }, "");
  });
  window.addEventListener('popstate', ({ state }) => {
    // A link to a table that was opened in this page has an entry of its own, which leads nowhere back.
    if (!state) return history.replaceState({ steps }, "");
    if (state.steps < steps) _GoBackInVeloria();
    steps = state.steps;
  });
  document.addEventListener('visibilitychange', () => _ShowVeloria(!document.hidden));
  // Two fingers turn and enlarge what the game shows, a long press holds a card, and a pull moves a list.
  for (const gesture of ['gesturestart', 'contextmenu', 'dragstart']) {
    document.addEventListener(gesture, (event) => event.preventDefault());
  }
});
// clang-format on

extern "C" EMSCRIPTEN_KEEPALIVE void GoBackInVeloria() {
  using Kind = veloria::RawInput::Kind;
  veloria::Window& window = *veloria::Window::Find();
  window.PassOn({.kind = Kind::KeyDown, .text = "Escape"});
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
  SDL_Rect page{0, 0, 720, 1280};
  SDL_GetDisplayUsableBounds(0, &page);
  SDL_Window* const window = SDL_CreateWindow(title, 0, 0, page.w, page.h, flags);
  static bool isServed = false;
  if (!std::exchange(isServed, true)) veloriaServePhone();
  return window;
}
void WindowPlace::Keep(SDL_Window*) {}

}  // namespace veloria
