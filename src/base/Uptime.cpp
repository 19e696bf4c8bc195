#include "base/Uptime.h"

namespace veloria {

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
