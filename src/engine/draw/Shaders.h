#pragma once

#include <string>

#include "engine/draw/DrawList.h"

namespace veloria {

// The shader programs that the graphics card uses for rectangles: one vertex shader, and a fragment shader for each
// kind of batch. Separate programs do only what their kind needs. That matters most on machines without a graphics
// card, where the processor calculates each pixel.
std::string QuadVertexShader();
std::string QuadFragmentShader(Batch::Kind kind, bool isClipped, bool hasPages);

// The program for films that are shown without any effects. Their rectangles are drawn as fans of triangles. The driver
// that lets the processor draw has a much quicker way for fans, but only if the program does nothing else than this
// one.
std::string FilmVertexShader();
std::string FilmFragmentShader();

}  // namespace veloria
