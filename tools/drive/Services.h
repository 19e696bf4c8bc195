#pragma once

#include <string>

namespace veloria {

// The local services as a process of their own, on free ports, with their data beside the player's.
struct Services {
  std::string address;  // of the remote configuration
  int process = 0;

  // Waits until they are ready; throws Error when they don't start.
  static Services Start(const std::string& program, const std::string& dataFolder);
  void Stop();
};

}  // namespace veloria
