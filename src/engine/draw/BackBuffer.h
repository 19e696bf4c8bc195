#pragma once

struct SDL_Window;

namespace veloria {

// The picture that a window shows next. On X11, if the processor draws, this picture usually stays as it is after the
// window has shown it. Then only those parts of it have to be drawn that have changed, which saves much of the
// processor's time.
class BackBuffer {
 public:
  // Finds out whether the window keeps its picture. The window's OpenGL context must be current.
  explicit BackBuffer(SDL_Window* window);
  bool IsKept() const { return isKept_; }
  // Whether a window that keeps its picture has this size at present. SDL may tell a new size before the window gets
  // it.
  bool HasSize(int width, int height) const;

 private:
  bool FindWindow();

  bool isKept_ = false;
  void* display_ = nullptr;  // the connection to X11
  unsigned long window_ = 0;
  int (*measure_)(void* display, unsigned long window, unsigned long* root, int* x, int* y, unsigned* width,
                  unsigned* height, unsigned* border, unsigned* depth) = nullptr;
};

}  // namespace veloria
