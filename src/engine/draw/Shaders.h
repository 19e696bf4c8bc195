#pragma once

#include <string>

#include "engine/draw/DrawList.h"

namespace veloria {

// The programs of the graphics card for quads: one vertex shader, and a fragment shader for each kind of batch. Apart,
// each costs only what it needs; without a graphics card, every pixel counts.
std::string QuadVertexShader();
std::string QuadFragmentShader(Batch::Kind kind, bool isClipped, bool hasPages);

}  // namespace veloria
