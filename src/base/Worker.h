#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

#include "base/MainThreadQueue.h"

namespace veloria {

// A thread that runs functions one after the other. When a worker is destroyed, it drops the functions that still wait,
// and also those that it has sent to the main thread.
class Worker {
 public:
  explicit Worker(MainThreadQueue& queue);
  ~Worker();

  void Do(std::function<void()> work);
  // Runs a function on the main thread. Called by functions that run on the worker's thread.
  void DoOnMainThread(std::function<void()> work) { link_.Post(std::move(work)); }

 private:
  void Run();

  MainThreadQueue::Link link_;
  std::mutex mutex_;  // must be locked to use `waiting_` and `isEnding_`
  std::deque<std::function<void()>> waiting_;
  bool isEnding_ = false;
  std::condition_variable arrival_;
  std::thread thread_;
};

}  // namespace veloria
