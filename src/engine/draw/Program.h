#pragma once

#include <string>

namespace veloria {

// Compiles a program of the graphics card; throws Error with its complaints. The context must be current.
unsigned LinkProgram(const std::string& vertexShader, const std::string& fragmentShader);

}  // namespace veloria
