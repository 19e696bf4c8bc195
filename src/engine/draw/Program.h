#pragma once

#include <string>

namespace veloria {

// Compiles a shader program for the graphics card. Throws Error with the driver's message if that fails. The OpenGL
// context must be current.
unsigned LinkProgram(const std::string& vertexShader, const std::string& fragmentShader);

// Whether the processor does the drawing because there is no graphics card.
bool IsProcessorDrawing();

}  // namespace veloria
