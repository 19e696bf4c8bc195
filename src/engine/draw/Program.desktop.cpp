#include "engine/draw/Program.h"

#define EGL_NO_X11
#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES3/gl3.h>
#include <SDL2/SDL.h>

#include <string_view>

namespace veloria {

bool IsProcessorDrawing() {
  const std::string_view name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  return name.starts_with("llvmpipe") || name.starts_with("softpipe");
}

bool IsDrawnAside() { return false; }

bool IsProgramCompiled(unsigned) { return true; }

Graphics LookAfterGraphics() { return Graphics::Same; }

bool IsLastFrameKept() {
  if (eglGetCurrentContext() != EGL_NO_CONTEXT) {
    EGLint age = 0;
    eglQuerySurface(eglGetCurrentDisplay(), eglGetCurrentSurface(EGL_DRAW), EGL_BUFFER_AGE_EXT, &age);
    return age == 1;
  }
  // Otherwise SDL has opened the window by way of GLX. There, drivers with several buffers offer to tell their age, and
  // the one that lets the processor draw has only a single buffer.
  static const bool hasOneBuffer = [] {
    const auto display = reinterpret_cast<void* (*)()>(SDL_GL_GetProcAddress("glXGetCurrentDisplay"));
    const auto extensions =
        reinterpret_cast<const char* (*)(void*, int)>(SDL_GL_GetProcAddress("glXQueryExtensionsString"));
    if (!display || !extensions || !display()) return false;
    const char* const offered = extensions(display(), 0);
    return offered && std::string_view(offered).find("GLX_EXT_buffer_age") == std::string_view::npos;
  }();
  return hasOneBuffer;
}

}  // namespace veloria
