#include "engine/draw/BackBuffer.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL.h>
#include <dlfcn.h>

#include <cstdint>

#include "engine/draw/Program.h"

namespace veloria {

namespace {

// Finds a function in a library that SDL has already loaded. Gives null if SDL doesn't use this library.
template <typename Function>
bool FindLoaded(const char* library, const char* name, Function*& function) {
  void* const loaded = dlopen(library, RTLD_LAZY | RTLD_NOLOAD);
  if (!loaded) return false;
  function = reinterpret_cast<Function*>(dlsym(loaded, name));
  dlclose(loaded);
  return function;
}

}  // namespace

BackBuffer::BackBuffer(SDL_Window* window) {
  if (!IsProcessorDrawing() || !FindWindow()) return;
  // No display system promises that a window keeps its picture, so this is tried out: shows two pictures, and looks
  // which one is there afterwards. Their colours can't be told from black.
  constexpr std::uint8_t last = 2;
  std::uint8_t found[4] = {};
  for (std::uint8_t shade = 1; shade <= last; ++shade) {
    glClearColor(static_cast<float>(shade) / 255, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    SDL_GL_SwapWindow(window);
  }
  glReadPixels(0, 0, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, found);
  isKept_ = found[0] == last;
}

bool BackBuffer::FindWindow() {
  // SDL loads the library GLX if it uses OpenGL by way of X11.
  void* (*display)() = nullptr;
  unsigned long (*window)() = nullptr;
  if (!FindLoaded("libGLX.so.0", "glXGetCurrentDisplay", display) ||
      !FindLoaded("libGLX.so.0", "glXGetCurrentDrawable", window) ||
      !FindLoaded("libX11.so.6", "XGetGeometry", measure_)) {
    return false;
  }
  display_ = display();
  window_ = window();
  return display_ && window_ != 0;
}

bool BackBuffer::HasSize(int width, int height) const {
  unsigned long root = 0;
  int x = 0, y = 0;
  unsigned ownWidth = 0, ownHeight = 0, border = 0, depth = 0;
  return measure_(display_, window_, &root, &x, &y, &ownWidth, &ownHeight, &border, &depth) != 0 &&
         ownWidth == static_cast<unsigned>(width) && ownHeight == static_cast<unsigned>(height);
}

}  // namespace veloria
