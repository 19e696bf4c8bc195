#include "base/SeldomLog.h"

#include <chrono>
#include <mutex>

#include "base/LastingFault.h"
#include "base/OneLine.h"

namespace veloria::log {

namespace {

// Lets through only so many lines a minute.
class Sieve {
 public:
  void Write(Level level, std::string_view message) {
    // Even if all these lines are long, a day's log has less than a gigabyte.
    constexpr int mostInAMinute = 600;
    constexpr std::size_t longest = 1000;
    int leftOut = 0;
    {
      std::scoped_lock lock(mutex_);
      const Clock::time_point now = Clock::now();
      if (now - begin_ >= std::chrono::minutes(1)) {
        leftOut = std::max(std::exchange(count_, 0) - mostInAMinute, 0);
        begin_ = now;
      }
      if (++count_ > mostInAMinute) return;
    }
    if (leftOut > 0) log::Write(level, std::to_string(leftOut) + " more lines like the last ones were left out");
    log::Write(level, OneLine(message.substr(0, longest)));
  }

 private:
  using Clock = std::chrono::steady_clock;

  std::mutex mutex_;
  Clock::time_point begin_;
  int count_ = 0;
};

}  // namespace

void WriteSeldom(Level level, std::string_view message) {
  static Sieve sieve;
  sieve.Write(level, message);
}

void WriteLastingFault(Level level, std::string_view message) {
  static Sieve sieve;
  sieve.Write(level, message);
}

}  // namespace veloria::log
