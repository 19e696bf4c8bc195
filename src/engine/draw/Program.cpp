#include "engine/draw/Program.h"

#define EGL_NO_X11
#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES3/gl3.h>
#include <SDL2/SDL.h>

#include <string_view>

#include "base/Error.h"

namespace veloria {

namespace {

GLuint Compile(GLenum kind, const std::string& text) {
  const GLuint shader = glCreateShader(kind);
  const char* start = text.c_str();
  glShaderSource(shader, 1, &start, nullptr);
  glCompileShader(shader);
  GLint isFine = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &isFine);
  if (!isFine) {
    char log[2000] = {};
    glGetShaderInfoLog(shader, sizeof log, nullptr, log);
    throw Error(std::string("a shader can't be compiled: ") + log);
  }
  return shader;
}

}  // namespace

unsigned LinkProgram(const std::string& vertexShader, const std::string& fragmentShader) {
  const GLuint program = glCreateProgram();
  const GLuint shaders[] = {Compile(GL_VERTEX_SHADER, vertexShader), Compile(GL_FRAGMENT_SHADER, fragmentShader)};
  for (const GLuint shader : shaders) glAttachShader(program, shader);
  glLinkProgram(program);
  for (const GLuint shader : shaders) glDeleteShader(shader);
  GLint isFine = 0;
  glGetProgramiv(program, GL_LINK_STATUS, &isFine);
  if (!isFine) throw Error("a shader can't be linked");
  return program;
}

bool IsProcessorDrawing() {
  const std::string_view name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  return name.starts_with("llvmpipe") || name.starts_with("softpipe");
}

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
