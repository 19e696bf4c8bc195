/*
 * Builds OpenGL shader programs in two steps: `BeginProgram` starts compiling and linking without
 * asking for results, and `FinishProgram` later checks the outcome.
 */
#include "engine/draw/Program.h"

#include <GLES3/gl3.h>

#include "base/Error.h"

namespace veloria {

namespace {

// Doesn't check for errors here, since a shader that failed to compile also makes linking fail.
GLuint Compile(GLenum kind, const std::string& text) {
  const GLuint shader = glCreateShader(kind);
  const char* start = text.c_str();
  glShaderSource(shader, 1, &start, nullptr);
  glCompileShader(shader);
  return shader;
}

}  // namespace

unsigned BeginProgram(const std::string& vertexShader, const std::string& fragmentShader) {
  const GLuint program = glCreateProgram();
  const GLuint shaders[] = {Compile(GL_VERTEX_SHADER, vertexShader), Compile(GL_FRAGMENT_SHADER, fragmentShader)};
  for (const GLuint shader : shaders) glAttachShader(program, shader);
  glLinkProgram(program);
  for (const GLuint shader : shaders) glDeleteShader(shader);  // they live as long as the program
  return program;
}

// Asking for the link status may wait until the driver has finished linking.
void FinishProgram(unsigned program) {
  GLint isFine = 0;
  glGetProgramiv(program, GL_LINK_STATUS, &isFine);
  if (isFine) return;
  GLuint shaders[2] = {};
  GLsizei count = 0;
  // Both shaders are still attached, although marked for deletion, so their logs can still be
  // read.
  glGetAttachedShaders(program, 2, &count, shaders);
  std::string message = "a shader program can't be made:";
  for (const GLuint shader : shaders) {
    char log[2000] = {};
    if (shader) glGetShaderInfoLog(shader, sizeof log, nullptr, log);
    message += std::string(" ") + log;
  }
  throw Error(message);
}

}  // namespace veloria
