#pragma once

#include <algorithm>
#include <utility>

#include "base/Clock.h"

namespace veloria::net {

// Limits how many messages a client may send to the server per second. A short burst of more messages is allowed. Long
// messages count more than short ones, and so do messages with long answers.
class Allowance {
 public:
  Allowance(int messagesPerSecond, int burst) : perSecond_(messagesPerSecond), burst_(burst), left_(burst) {}

  // Called when a message has arrived from the client. Returns false if the client has sent too many messages.
  bool CountMessage(std::size_t size) {
    Hear();
    left_ -= 1 + Weight(size);
    answer_ = 0;
    return left_ >= 0;
  }
  // Called when the client has shown without a message that it is still there.
  void Hear() {
    const auto now = Clock::now();
    const double earned = std::chrono::duration<double>(now - std::exchange(heardAt_, now)).count() * perSecond_;
    left_ = std::min(left_ + earned, burst_);
  }
  // Adds bytes that were sent to the client. What is sent before `EndMessage` counts as the answer to the client's last
  // message.
  void Give(std::size_t size) { answer_ += size; }
  void EndMessage() { left_ -= Weight(answer_); }

  // The time at which the client was last heard.
  Clock::time_point HeardAt() const { return heardAt_; }

 private:
  static double Weight(std::size_t size) { return static_cast<double>(size / 4096); }

  const double perSecond_;
  const double burst_;
  double left_;
  std::size_t answer_ = 0;  // how many bytes were sent in answer to the client's last message
  Clock::time_point heardAt_ = Clock::now();
};

}  // namespace veloria::net
