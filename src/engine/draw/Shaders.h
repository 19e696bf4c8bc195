#pragma once

#include <string>

#include "engine/draw/DrawList.h"

namespace veloria {

// The programs that the graphics card uses for quads: one vertex shader, and a fragment shader for each kind of batch.
// Separate programs do only what their kind needs. That matters most on machines without a graphics card, where the
// processor calculates each pixel.
std::string QuadVertexShader();
std::string QuadFragmentShader(Batch::Kind kind, bool isClipped, bool hasPages);

}  // namespace veloria
