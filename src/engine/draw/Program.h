#pragma once

#include <string>

namespace veloria {

// Compiles a shader program for the graphics card, in two steps: the driver may go on after `BeginProgram`, and
// `FinishProgram` waits for the end. That one throws Error with the driver's message if the program can't be made. The
// OpenGL context must be current.
unsigned BeginProgram(const std::string& vertexShader, const std::string& fragmentShader);
void FinishProgram(unsigned program);

// Whether the driver has made the program, so that `FinishProgram` neither waits nor fails. Where browsers don't tell
// how far a program is, this question itself waits.
bool IsProgramCompiled(unsigned program);

// Whether another process draws, as in a browser. Then it helps to begin early with shaders, and a few large areas are
// drawn sooner than many small ones, since each call takes long.
bool IsDrawnAside();

// Whether the processor does the drawing because there is no graphics card.
bool IsProcessorDrawing();

// What has become of the graphics since the last call. A phone may take them away, with everything that was sent there,
// and gives them back later.
enum class Graphics { Same, Missing, New };
Graphics LookAfterGraphics();

// Whether the buffer in which the window's next frame is drawn still holds the last one, so that only the changes have
// to be drawn.
bool IsLastFrameKept();

}  // namespace veloria
