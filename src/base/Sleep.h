#pragma once

#include <chrono>

namespace veloria {

// The time since this computer was started, that in which it slept included: no standard clock counts it.
std::chrono::nanoseconds Uptime();
// How long it has slept since then.
std::chrono::nanoseconds TimeAsleep();

// Tells whoever trusts in connections when the computer has slept: by now the others may have given him up, and the
// network may be another one.
class SleepWatch {
 public:
  // Whether it has slept since the last question.
  bool HasSlept();

 private:
  std::chrono::nanoseconds known_ = TimeAsleep();
};

}  // namespace veloria
