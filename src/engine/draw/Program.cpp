#include "engine/draw/Program.h"

#include <GLES3/gl3.h>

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

}  // namespace veloria
