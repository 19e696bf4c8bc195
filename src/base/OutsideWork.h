#pragma once

#include <atomic>

namespace veloria {

// Exists while the game waits for an answer from outside, such as a server's. A driver that runs the game faster than
// the clock looks at `IsAwaited`, and slows down until the answer is there.
class OutsideWork {
 public:
  OutsideWork() { ++count_; }
  ~OutsideWork() { --count_; }
  OutsideWork(const OutsideWork&) = delete;
  OutsideWork& operator=(const OutsideWork&) = delete;

  static bool IsAwaited() { return count_ > 0; }

 private:
  inline static std::atomic<int> count_ = 0;
};

}  // namespace veloria
