#pragma once

#include <cstdint>

struct SDL_Window;

namespace veloria {

// Remembers where the player has left the game's window, and opens it there. The first time it is as large as fits on
// the screen.
class WindowPlace {
 public:
  // Chooses between Wayland and X11. Must be called before SDL makes this choice.
  static void ChooseDesktop();
  static bool IsOnWayland();
  // Opens the player's window where it was last. Gives null if no window can be opened.
  static SDL_Window* Open(const char* title, std::uint32_t flags);
  // Stores the window's place and size. Must be called before the window is closed.
  static void Keep(SDL_Window* window);
};

}  // namespace veloria
