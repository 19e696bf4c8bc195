#pragma once

#include <atomic>
#include <cstdint>

#include "net/Loop.h"

namespace veloria::net {

// Asks for a ping at regular intervals, and averages how long the answers take. Must be used on the network loop's
// thread.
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

  // Adds a ping's round trip to the average. Both times are in Unix milliseconds.
  void SetLastPing(std::int64_t received, std::int64_t sent);

  // The average time until a ping is answered, in milliseconds, or -1 while pings are stopped. Any thread may call
  // this.
  std::int16_t GetLastPing() const { return lastPing_; }

 private:
  Timer timer_;
  std::atomic<std::int16_t> lastPing_ = -1;
};

}  // namespace veloria::net
