#include "base/SeldomLog.h"

#include <chrono>
#include <mutex>

#include "base/OneLine.h"

namespace veloria::log {

void WriteSeldom(Level level, std::string_view message) {
  using Clock = std::chrono::steady_clock;
  // The most lines that are logged in a minute, so that the log grows by at most 100 MB or so a day.
  constexpr int mostInAMinute = 600;
  constexpr std::size_t longest = 1000;
  static std::mutex mutex;
  static Clock::time_point begin;
  static int count = 0;
  int leftOut = 0;
  {
    std::scoped_lock lock(mutex);
    const Clock::time_point now = Clock::now();
    if (now - begin >= std::chrono::minutes(1)) {
      leftOut = std::max(std::exchange(count, 0) - mostInAMinute, 0);
      begin = now;
    }
    if (++count > mostInAMinute) return;
  }
  if (leftOut > 0) Write(level, std::to_string(leftOut) + " more lines like the last ones were left out");
  Write(level, OneLine(message.substr(0, longest)));
}

}  // namespace veloria::log
