#pragma once

#include <chrono>

namespace veloria {

// The time by which everything that several people share lives: connections, rooms, the turns at their tables. It
// never goes back, and says nothing of the date.
struct Clock {
  using duration = std::chrono::steady_clock::duration;
  using rep = duration::rep;
  using period = duration::period;
  using time_point = std::chrono::time_point<Clock>;
  static constexpr bool is_steady = true;

  static time_point now() noexcept { return time_point(std::chrono::steady_clock::now().time_since_epoch()); }
};

}  // namespace veloria
