#include "engine/draw/WindowPlace.h"

#include <SDL2/SDL.h>

namespace veloria {

// The page gives the game all of its room.
void WindowPlace::ChooseDesktop() {}
bool WindowPlace::IsOnWayland() { return false; }
SDL_Window* WindowPlace::Open(const char* title, std::uint32_t flags) {
  SDL_Rect page{0, 0, 720, 1280};
  SDL_GetDisplayUsableBounds(0, &page);
  return SDL_CreateWindow(title, 0, 0, page.w, page.h, flags);
}
void WindowPlace::Keep(SDL_Window*) {}

}  // namespace veloria
