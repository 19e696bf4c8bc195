#pragma once

#include <ctime>

namespace veloria {

// Returns the processor time that this thread has used so far, in milliseconds.
inline double ThreadTime() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

}  // namespace veloria
