#pragma once

#include <string>

namespace veloria {

// What the system tells of its machine. What it keeps to itself is empty, or 0.
struct Machine {
  std::string model;
  std::string graphics;  // as the driver calls it; known once there is a window
  std::string graphicsMaker;
  int megahertz = 0;  // of its processor

  static Machine Present();
};

}  // namespace veloria
