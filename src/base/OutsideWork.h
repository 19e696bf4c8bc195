#pragma once

#include <atomic>

namespace veloria {

// Held while an answer from outside is awaited, a server's say. Whoever runs the game faster than the clock looks here
// and gives the outside its time.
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
