#pragma once

#include <chrono>

namespace veloria {

// The time since this computer was started, including the time in which it slept. No standard clock counts both.
std::chrono::nanoseconds Uptime();
// For how long the computer has slept since it was started.
std::chrono::nanoseconds TimeAsleep();

// Notices that the computer has slept, so that network connections can be renewed. The other side may have given them
// up meanwhile, and the network may be another one.
class SleepWatch {
 public:
  // Whether the computer has slept since the last call.
  bool HasSlept();

 private:
  std::chrono::nanoseconds known_ = TimeAsleep();
};

}  // namespace veloria
