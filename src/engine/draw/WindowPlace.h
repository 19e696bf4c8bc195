#pragma once

#include <cstdint>

struct SDL_Window;

namespace veloria {

// Where the game's window stands on the player's desktop: as he left it, or as large as fits.
class WindowPlace {
 public:
  // Chooses how to speak with the desktop, before SDL does.
  static void ChooseDesktop();
  static bool IsOnWayland();
  // Null when there can't be one.
  static SDL_Window* Open(const char* title, std::uint32_t flags);
  // He closes it.
  static void Keep(SDL_Window* window);
};

}  // namespace veloria
