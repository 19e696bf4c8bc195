#pragma once

#include <atomic>
#include <chrono>

namespace veloria {

// The clock for everything that several players share: connections, rooms, and the turns at their tables. This clock
// never goes back, and doesn't know the date.
class Clock {
 public:
  using duration = std::chrono::steady_clock::duration;
  using rep = duration::rep;
  using period = duration::period;
  using time_point = std::chrono::time_point<Clock>;
  static constexpr bool is_steady = true;

  static time_point now() noexcept {
    return time_point(shared_ ? duration(shared_->load()) : std::chrono::steady_clock::now().time_since_epoch());
  }

  // Whether a test controls this clock instead of the computer (see `SharedTime`). Then a second of this clock may take
  // more or less than a real second.
  static bool IsShared() { return shared_ != nullptr; }

 private:
  friend class SharedTime;
  static inline const std::atomic<rep>* shared_ = nullptr;
};

}  // namespace veloria
