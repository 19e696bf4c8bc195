#pragma once

#include <functional>
#include <memory>

#include "base/MainThreadQueue.h"

namespace veloria {

// A thread that runs functions one after the other. When a worker is destroyed, it drops the functions that still wait,
// and also those that it has sent to the main thread. In a browser, which has no other threads, the main thread does
// the work when it next empties its queue.
class Worker {
 public:
  explicit Worker(MainThreadQueue& queue);
  ~Worker();

  void Do(std::function<void()> work);
  // Runs a function on the main thread. Called by functions that run on the worker's thread.
  void DoOnMainThread(std::function<void()> work) { link_.Post(std::move(work)); }

 private:
  class Thread;
  MainThreadQueue::Link link_;
  std::unique_ptr<Thread> thread_;
};

}  // namespace veloria
