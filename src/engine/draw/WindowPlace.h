#pragma once

#include <cstdint>

struct SDL_Window;

namespace veloria {

// Remembers the position and size of the game's window, and opens it there the next time. The first time it is as large
// as fits on the screen.
class WindowPlace {
 public:
  // Chooses between the display systems Wayland and X11. Must be called before SDL makes this choice.
  static void ChooseDesktop();
  static bool IsOnWayland();
  // Opens the game's window at its last position. Gives null if no window can be opened.
  static SDL_Window* Open(const char* title, std::uint32_t flags);
  // Stores the window's position and size. Must be called before the window is closed.
  static void Keep(SDL_Window* window);
};

}  // namespace veloria
