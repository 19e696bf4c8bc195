#pragma once

#include <atomic>
#include <cstdint>
#include <functional>

#include "net/transport/Loop.h"

namespace veloria::net {

// Calls a function at regular intervals that sends a ping, and calculates the average time until the answers come. Must
// be used on the network loop's thread.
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

  // Adds the time between a ping and its answer to the average. Both arguments are Unix times in milliseconds.
  void SetLastPing(std::int64_t received, std::int64_t sent);

  // The average time until a ping is answered, in milliseconds, or -1 while pings are stopped. Any thread may call
  // this.
  std::int16_t GetLastPing() const { return lastPing_; }

 private:
  Timer timer_;
  std::atomic<std::int16_t> lastPing_ = -1;
};

}  // namespace veloria::net
