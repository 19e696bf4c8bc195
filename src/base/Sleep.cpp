#include "base/Sleep.h"

#include <ctime>

namespace veloria {

std::chrono::nanoseconds Uptime() {
  std::timespec now{};
  clock_gettime(CLOCK_BOOTTIME, &now);
  return std::chrono::seconds(now.tv_sec) + std::chrono::nanoseconds(now.tv_nsec);
}

std::chrono::nanoseconds TimeAsleep() { return Uptime() - std::chrono::steady_clock::now().time_since_epoch(); }

bool SleepWatch::TakeSleep() {
  // Two clocks are compared to find out whether the computer was suspended. They can't be read at exactly the same
  // time, so differences below a second don't count.
  constexpr std::chrono::seconds moment{1};
  const std::chrono::nanoseconds asleep = TimeAsleep();
  if (asleep < known_ + moment) return false;
  known_ = asleep;
  return true;
}

}  // namespace veloria
