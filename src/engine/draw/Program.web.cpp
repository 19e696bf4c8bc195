#include "engine/draw/Program.h"

#include <GLES3/gl3.h>
#include <emscripten/html5.h>

#include <utility>

namespace veloria {

// What a drawing processor does better needs colours in the order blue, green, red, which browsers don't have.
bool IsProcessorDrawing() { return false; }

bool IsDrawnAside() { return true; }

bool IsProgramCompiled(unsigned program) {
  const auto context = emscripten_webgl_get_current_context();
  constexpr GLenum isCompleted = 0x91B1;  // GL_COMPLETION_STATUS_KHR
  GLint isTrue = true;
  if (emscripten_webgl_enable_extension(context, "KHR_parallel_shader_compile")) {
    glGetProgramiv(program, isCompleted, &isTrue);
  }
  if (isTrue) glGetProgramiv(program, GL_LINK_STATUS, &isTrue);
  return isTrue;
}

Graphics LookAfterGraphics() {
  static bool isLost = false;
  // The browser gives the graphics back only to whoever has heard that they were lost.
  static const auto listening = emscripten_set_webglcontextlost_callback(
      "#canvas", nullptr, false, [](int, const void*, void*) -> EM_BOOL { return isLost = true; });
  static_cast<void>(listening);
  // The browser may tell of a loss only after this frame.
  if (emscripten_is_webgl_context_lost(emscripten_webgl_get_current_context())) {
    isLost = true;
    return Graphics::Missing;
  }
  return std::exchange(isLost, false) ? Graphics::New : Graphics::Same;
}

// A browser clears the page's picture after each frame.
bool IsLastFrameKept() { return false; }

}  // namespace veloria
