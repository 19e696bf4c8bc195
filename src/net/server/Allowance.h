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
    left_ = std::min(left_ + earned, burst_) - 1 - Weight(size);
    answer_ = 0;
    return left_ >= 0;
  }
  // The peer gets something. It counts when it comes before the end of his message: then it is the answer.
  void Give(std::size_t size) { answer_ += size; }
  void EndMessage() { left_ -= Weight(answer_); }

  // When the last one came.
  Clock::time_point HeardAt() const { return heardAt_; }

 private:
  static double Weight(std::size_t size) { return static_cast<double>(size / 4096); }

  const double perSecond_;
  const double burst_;
  double left_;
  std::size_t answer_ = 0;  // bytes
  Clock::time_point heardAt_ = Clock::now();
};

}  // namespace veloria::net
