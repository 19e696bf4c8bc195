#pragma once

#include <sys/syscall.h>
#include <unistd.h>

#include <atomic>
#include <ctime>

namespace veloria {

// Seconds for which the test's computer has slept. One file of a program includes this; others that need it declare it.
std::atomic<long> asleep = 0;

}  // namespace veloria

// Takes the place of the system's own in the whole program: only this clock counts a sleep. (An inline one would leave
// it to that of the sanitizers.)
extern "C" int clock_gettime(clockid_t clock, timespec* time) noexcept {
  const auto result = static_cast<int>(syscall(SYS_clock_gettime, clock, time));
  if (clock == CLOCK_BOOTTIME) time->tv_sec += veloria::asleep;
  return result;
}
