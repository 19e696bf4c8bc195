/*
 * Adds up both parts of Linux's boot clock, which keeps counting during suspension.
 */
#include "base/Uptime.h"

#include <ctime>

namespace veloria {

std::chrono::nanoseconds Uptime() {
  std::timespec now{};
  clock_gettime(CLOCK_BOOTTIME, &now);
  return std::chrono::seconds(now.tv_sec) + std::chrono::nanoseconds(now.tv_nsec);
}

}  // namespace veloria
