#pragma once

#include <atomic>
#include <cstdint>

#include "net/Loop.h"

namespace veloria::net {

// Asks for a ping at a steady pace, and smooths the round-trip times. Lives on the loop's thread.
class PingUtil {
 public:
  PingUtil(Loop& loop, std::function<void()> onRequestPing) : timer_(loop, std::move(onRequestPing)) {}

  void Start(std::chrono::milliseconds interval) {
    lastPing_ = 50;
    timer_.Every(interval);
  }
  void Stop() {
    lastPing_ = -1;
    timer_.Stop();
  }

  // Folds in one round trip, from Unix milliseconds.
  void SetLastPing(std::int64_t received, std::int64_t sent);

  // Milliseconds, -1 while stopped. Any thread may ask.
  std::int16_t GetLastPing() const { return lastPing_; }

 private:
  Timer timer_;
  std::atomic<std::int16_t> lastPing_ = -1;
};

}  // namespace veloria::net
