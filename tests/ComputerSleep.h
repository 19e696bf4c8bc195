#pragma once

#include <sys/syscall.h>
#include <unistd.h>

#include <atomic>
#include <ctime>

namespace veloria {

// Tests set this to pretend that the computer has slept for so many seconds. This header may only be included once in
// each test program; other files declare the variable themselves.
std::atomic<long> asleep = 0;

}  // namespace veloria

// Replaces the system's clock function in the whole test program, and adds the pretended sleep to CLOCK_BOOTTIME, the
// only clock that runs on while a computer sleeps. The function must not be inline: the tools that check memory errors
// bring their own version, which would be used instead.
extern "C" int clock_gettime(clockid_t clock, timespec* time) noexcept {
  const auto result = static_cast<int>(syscall(SYS_clock_gettime, clock, time));
  if (clock == CLOCK_BOOTTIME) time->tv_sec += veloria::asleep;
  return result;
}
