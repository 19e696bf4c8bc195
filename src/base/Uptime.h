#pragma once

#include <chrono>

namespace veloria {

// The time since this computer was started, including the time in which it was suspended.
std::chrono::nanoseconds Uptime();
// How long the computer has been suspended in total since it was started.
std::chrono::nanoseconds TimeAsleep();

// Notices that the computer was suspended, so that network connections can be renewed. The servers may have closed them
// meanwhile, and the computer may be in another network.
class SleepWatch {
 public:
  // Whether the computer was suspended since the last call.
  bool TakeSleep();

 private:
  std::chrono::nanoseconds known_ = TimeAsleep();
};

}  // namespace veloria
