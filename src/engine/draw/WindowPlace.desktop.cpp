#include "engine/draw/WindowPlace.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <string_view>

#include "base/Log.h"
#include "engine/draw/Picture.h"
#include "engine/platform/Preferences.h"

namespace veloria {

namespace {

constexpr const char* leftKey = "window_left";
constexpr const char* topKey = "window_top";
constexpr const char* widthKey = "window_width";
constexpr const char* heightKey = "window_height";
constexpr const char* maximizedKey = "window_maximized";
constexpr const char* fullScreenKey = "window_full_screen";
constexpr int leastWidth = 270, leastHeight = 480;  // the smallest window, in pixels, in which texts can just be read

// The part of the first screen that the desktop's panels and the window's title bar leave free. The area begins at the
// corner where the title bar begins, because desktops place a window by that corner.
SDL_Rect FreeArea() {
  constexpr int titleBar = 48;
  constexpr int panel = 48;
  SDL_Rect area{0, 0, 720, 1280 + titleBar};
  SDL_GetDisplayUsableBounds(0, &area);
  area.h -= titleBar;
  // The display system Wayland doesn't tell how large the desktop's panels are, so their height is estimated.
  if (WindowPlace::IsOnWayland()) area.h -= panel;
  return area;
}

bool Fits(const SDL_Rect& place, int screen) {
  SDL_Rect bounds{};
  SDL_GetDisplayUsableBounds(screen, &bounds);
  return place.w > 0 && place.h > 0 && place.w <= bounds.w && place.h <= bounds.h;
}

// Whether a window at this place has its title bar on one of the connected screens, and isn't larger than this screen.
bool IsThere(const SDL_Rect& place) {
  const SDL_Point titleBar{place.x + place.w / 2, place.y};
  for (int screen = 0; screen < SDL_GetNumVideoDisplays(); ++screen) {
    SDL_Rect bounds{};
    SDL_GetDisplayUsableBounds(screen, &bounds);
    if (SDL_PointInRect(&titleBar, &bounds)) return Fits(place, screen);
  }
  return false;
}

SDL_Rect FindPlace() {
  SDL_Rect place{Preferences::GetInt(leftKey), Preferences::GetInt(topKey), Preferences::GetInt(widthKey),
                 Preferences::GetInt(heightKey)};
  if (IsThere(place)) return place;
  const SDL_Rect area = FreeArea();
  if (!Fits(place, 0)) {
    const float scale = std::min({1.5f, static_cast<float>(area.w) / 720, static_cast<float>(area.h) / 1280});
    place.w = static_cast<int>(720 * scale);
    place.h = static_cast<int>(1280 * scale);
  }
  place.x = area.x + (area.w - place.w) / 2;
  place.y = area.y + (area.h - place.h) / 2;
  return place;
}

void ShowIcon(SDL_Window* window) {
  const Picture icon = Picture::Named("icon");
  std::vector<std::uint8_t> pixels = icon.Pixels();
  const int width = static_cast<int>(icon.Size().x);
  const int height = static_cast<int>(icon.Size().y);
  SDL_Surface* surface =
      SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
  SDL_SetWindowIcon(window, surface);
  SDL_FreeSurface(surface);
}

}  // namespace

bool WindowPlace::IsOnWayland() { return std::string_view(SDL_GetCurrentVideoDriver()) == "wayland"; }

void WindowPlace::ChooseDesktop() {
  // On the display system Wayland the window is sharp on every screen, but only the library libdecor gives it a title
  // bar. Without that library the older display system X11 is used.
  const bool hasTitleBars = std::filesystem::exists(VELORIA_TITLE_BARS_FOLDER);
  if (std::getenv("WAYLAND_DISPLAY") && hasTitleBars) SDL_SetHint(SDL_HINT_VIDEODRIVER, "wayland,x11");
}

SDL_Window* WindowPlace::Open(const char* title, std::uint32_t flags) {
  const SDL_Rect place = FindPlace();
  SDL_Window* const window = SDL_CreateWindow(title, place.x, place.y, place.w, place.h, flags);
  if (!window) return nullptr;
  SDL_SetWindowMinimumSize(window, leastWidth, leastHeight);
  log::Guard("The window's icon", [window] { ShowIcon(window); });
  // Maximizes the window only after it has opened, because some Wayland desktops end a program whose window opens
  // maximized.
  if (Preferences::GetInt(maximizedKey) == 1) SDL_MaximizeWindow(window);
  if (Preferences::GetInt(fullScreenKey) == 1) SDL_SetWindowFullscreen(window, SDL_WINDOW_FULLSCREEN_DESKTOP);
  return window;
}

void WindowPlace::Keep(SDL_Window* window) {
  const std::uint32_t flags = SDL_GetWindowFlags(window);
  // If the window fills the screen, or is maximized or minimized, its present size isn't stored, because it will return
  // to the size that it had before.
  const bool isFull = flags & SDL_WINDOW_FULLSCREEN;
  Preferences::SetInt(fullScreenKey, isFull);
  if (isFull) return;
  const bool isMaximized = flags & SDL_WINDOW_MAXIMIZED;
  Preferences::SetInt(maximizedKey, isMaximized);
  if (isMaximized || (flags & SDL_WINDOW_MINIMIZED)) return;
  SDL_Rect place{};
  SDL_GetWindowSize(window, &place.w, &place.h);
  Preferences::SetInt(widthKey, place.w);
  Preferences::SetInt(heightKey, place.h);
  int left = 0;
  int top = 0;
  // The display system Wayland doesn't tell a program where its window is, so no position is stored there.
  if (IsOnWayland() || SDL_GetWindowBordersSize(window, &top, &left, nullptr, nullptr) != 0) return;
  SDL_GetWindowPosition(window, &place.x, &place.y);
  Preferences::SetInt(leftKey, place.x - left);
  Preferences::SetInt(topKey, place.y - top);
}

}  // namespace veloria
