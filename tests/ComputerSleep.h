#pragma once

#include <sys/syscall.h>
#include <unistd.h>

#include <atomic>
#include <ctime>

namespace veloria {

// For how many seconds the test's computer has slept. One file of a program includes this header; others that need the
// value declare it.
std::atomic<long> asleep = 0;

}  // namespace veloria

// Replaces the system's clock function in the whole program. CLOCK_BOOTTIME is the only clock that counts the time in
// which a computer sleeps. The function isn't inline, since the one of the sanitizers would then be used instead.
extern "C" int clock_gettime(clockid_t clock, timespec* time) noexcept {
  const auto result = static_cast<int>(syscall(SYS_clock_gettime, clock, time));
  if (clock == CLOCK_BOOTTIME) time->tv_sec += veloria::asleep;
  return result;
}
