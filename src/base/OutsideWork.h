#pragma once

#include <atomic>

namespace veloria {

// An object of this class exists while the game waits for an answer, such as one from a server. Tests that run the game
// faster than real time check `IsAwaited`, and slow down until the answer has come.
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
