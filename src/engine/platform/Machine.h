#pragma once

#include <string>

namespace veloria {

// What the operating system tells about this machine. Unknown texts are empty, and unknown numbers are 0.
struct Machine {
  std::string model;
  std::string graphics;  // the name of the graphics card; known as soon as there is a window
  std::string graphicsMaker;
  int megahertz = 0;  // the speed of the processor

  static Machine Present();
};

}  // namespace veloria
