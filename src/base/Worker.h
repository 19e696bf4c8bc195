#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

#include "base/MainThreadQueue.h"

namespace veloria {

// A thread that does one piece of work after the other. What is still waiting when it is destroyed is dropped, and so
// is what it has sent to the main thread.
class Worker {
 public:
  explicit Worker(MainThreadQueue& queue);
  ~Worker();

  void Do(std::function<void()> work);
  // From within a piece of work: runs this on the main thread.
  void Tell(std::function<void()> work) { link_.Post(std::move(work)); }

 private:
  void Run();

  MainThreadQueue::Link link_;
  std::mutex mutex_;  // guards the two below
  std::deque<std::function<void()>> waiting_;
  bool isEnding_ = false;
  std::condition_variable arrival_;
  std::thread thread_;
};

}  // namespace veloria
