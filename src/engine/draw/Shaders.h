#pragma once

#include <string>

#include "engine/draw/DrawList.h"

namespace veloria {

// The programs of the graphics card for quads: one vertex shader, and a fragment shader for each kind of batch.
std::string QuadVertexShader();
std::string QuadFragmentShader(Batch::Kind kind);

}  // namespace veloria
