#pragma once

#include <atomic>
#include <chrono>
#include <functional>
#include <memory>

namespace veloria {

// A queue by which other threads run functions on the main thread. The main thread runs all waiting functions once a
// frame, and also while it waits for the next frame.
class MainThreadQueue {
 public:
  // A connection to this queue, by which one part of the program sends functions to the main thread. When the
  // connection is closed, those of its functions that are still waiting are dropped.
  class Link {
   public:
    explicit Link(MainThreadQueue& queue) : queue_(queue) {}
    ~Link() { Close(); }
    Link(const Link&) = delete;
    Link& operator=(const Link&) = delete;

    // Runs `work` on the main thread soon. If this connection to the queue is closed before,
    // `work` is dropped.
    void Post(std::function<void()> work);

    // Closes this link to the queue. May be called on any thread, and more than once. Never waits.
    void Close() { *isClosed_ = true; }

   private:
    MainThreadQueue& queue_;
    std::shared_ptr<std::atomic<bool>> isClosed_ = std::make_shared<std::atomic<bool>>(false);
  };

  // The queue must be created on the main thread, because the thread that creates it counts as the main thread from
  // then on.
  MainThreadQueue();
  ~MainThreadQueue();
  MainThreadQueue(const MainThreadQueue&) = delete;
  MainThreadQueue& operator=(const MainThreadQueue&) = delete;

  void Post(std::function<void()> work);

  // Names a function that wakes the main thread where it waits for something else than this queue. It is called on any
  // thread whenever work arrives.
  void WakeBy(std::function<void()> wake);

  // Runs all waiting work, and also work that arrives meanwhile. If a piece of work throws, the error is logged and the
  // next piece runs.
  void Drain();

  // Waits until this time, and runs work as soon as it arrives.
  void DrainUntil(std::chrono::steady_clock::time_point end);

  bool IsMainThread() const;

 private:
  struct Inside;
  std::shared_ptr<Inside> inside_;
};

}  // namespace veloria
