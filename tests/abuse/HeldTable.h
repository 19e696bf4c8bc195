#pragma once

#include <atomic>
#include <chrono>
#include <thread>

#include "tests/abuse/Host.h"

namespace veloria::abuse {

// A table whose host has sent a link to friends, but no longer waits for them. A stranger who has got the link opens it
// again and again, and never sits down.
class HeldTable {
 public:
  explicit HeldTable(const Host& host);
  ~HeldTable();

  // For how many seconds its host has waited until now, or until the game began.
  double Wait() const { return wait_; }
  bool HasBegun() const { return hasBegun_; }

 private:
  std::atomic<bool> isOver_ = false, hasBegun_ = false;
  std::atomic<double> wait_ = 0;
  std::thread thread_;
};

}  // namespace veloria::abuse
