#pragma once

#include <string>

#include "engine/draw/DrawList.h"

namespace veloria {

// The shader programs that the graphics card uses for rectangles: one vertex shader, and a fragment shader for each
// kind of batch. Separate programs do only what their kind needs. That matters most on machines without a graphics
// card, where the processor calculates each pixel.
std::string QuadVertexShader();
std::string QuadFragmentShader(Batch::Kind kind, bool isClipped, bool hasPages);

}  // namespace veloria
