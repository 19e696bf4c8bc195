#pragma once

#include <functional>
#include <memory>

#include "base/Clock.h"

namespace boost::asio {
class io_context;
}

namespace veloria::net {

// One thread that serves sockets and timers. What runs on it needs no locks against each other.
class Loop {
 public:
  Loop();
  // Stops the loop.
  ~Loop();
  Loop(const Loop&) = delete;
  Loop& operator=(const Loop&) = delete;

  // Runs the work on the loop's thread, after all that was posted before. Any thread may call.
  void Post(std::function<void()> work);

  // The same, but waits until it has run; at once when already on that thread.
  void Run(const std::function<void()>& work);

  // Ends the thread after the work at hand and drops the rest. Not to be called on the loop's thread.
  void Stop();

  boost::asio::io_context& Context();

 private:
  struct Inside;
  std::unique_ptr<Inside> inside_;
};

// Runs its work on the loop's thread when the time has come. Belongs to that thread: start, stop and destroy it there.
class Timer {
 public:
  Timer(Loop& loop, std::function<void()> work);
  ~Timer();
  Timer(const Timer&) = delete;
  Timer& operator=(const Timer&) = delete;

  // Starting a running timer begins anew.
  void Once(std::chrono::milliseconds delay) { Start(delay, false); }
  void Every(std::chrono::milliseconds interval) { Start(interval, true); }
  void Stop();

 private:
  struct State;
  void Start(std::chrono::milliseconds delay, bool again);

  std::shared_ptr<State> state_;
};

}  // namespace veloria::net
