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

  // Plans what they answer next, in the form of POST /test/answers; `address` is the one above.
  static void PlanAnswer(const std::string& address, const std::string& plan);
};

}  // namespace veloria
