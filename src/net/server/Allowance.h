#pragma once

#include <algorithm>
#include <utility>

#include "base/Clock.h"

namespace veloria::net {

// How much a peer may say: so many messages a second, and more for a moment. Longer ones count as several, and so do
// long answers.
class Allowance {
 public:
  Allowance(int messagesPerSecond, int burst) : perSecond_(messagesPerSecond), burst_(burst), left_(burst) {}

  // Counts a message; false when it is one too many.
  bool Take(std::size_t size) {
    const auto now = Clock::now();
    const double earned = std::chrono::duration<double>(now - std::exchange(heardAt_, now)).count() * perSecond_;
    left_ = std::min(left_ + earned, burst_) - 1;
    Charge(size);
    return left_ >= 0;
  }
  void Charge(std::size_t size) { left_ -= static_cast<double>(size / 4096); }

  // When the last one came.
  Clock::time_point HeardAt() const { return heardAt_; }

 private:
  const double perSecond_;
  const double burst_;
  double left_;
  Clock::time_point heardAt_ = Clock::now();
};

}  // namespace veloria::net
