#pragma once

#include <string>

namespace veloria {

// Compiles a shader program for the graphics card. Throws Error with the driver's message if that fails. The OpenGL
// context must be current.
unsigned LinkProgram(const std::string& vertexShader, const std::string& fragmentShader);

// Whether the processor does the drawing because there is no graphics card.
bool IsProcessorDrawing();

// Whether the buffer in which the window's next frame is drawn still holds the last one, so that only the changes have
// to be drawn.
bool IsLastFrameKept();

}  // namespace veloria
