#include <algorithm>
#include <thread>

#include "base/Threads.h"

namespace veloria {

std::size_t CountCores() {
  // Asks for the number of processor cores only once, because the system reads a file for it.
  static const std::size_t cores = std::max(1u, std::thread::hardware_concurrency());
  return cores;
}

}  // namespace veloria
