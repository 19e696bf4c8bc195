#pragma once

#include <functional>
#include <memory>

#include "base/Clock.h"

namespace boost::asio {
class io_context;
}

namespace veloria::net {

// A thread that serves network sockets and timers. Tasks that run on the same loop need no locks against each other.
class Loop {
 public:
  Loop();
  // Stops the network loop's thread.
  ~Loop();
  Loop(const Loop&) = delete;
  Loop& operator=(const Loop&) = delete;

  // Runs `work` on the network loop's thread, after all tasks that were posted before. Any thread may call this.
  void Post(std::function<void()> work);

  // Runs `work` on the network loop's thread and waits for its end. If the caller is already on that thread, the work
  // runs at once.
  void Run(const std::function<void()>& work);

  // Ends the loop's thread after its present task, and drops the other tasks. Must not be called on that thread.
  void Stop();

  boost::asio::io_context& Context();

 private:
  struct Inside;
  std::unique_ptr<Inside> inside_;
};

// Runs a task on the network loop's thread after some time. A timer must be started, stopped and destroyed on that
// thread.
class Timer {
 public:
  Timer(Loop& loop, std::function<void()> work);
  ~Timer();
  Timer(const Timer&) = delete;
  Timer& operator=(const Timer&) = delete;

  // Starting a timer that is already running restarts it.
  void Once(std::chrono::milliseconds delay) { Start(delay, false); }
  void Every(std::chrono::milliseconds interval) { Start(interval, true); }
  void Stop();

 private:
  struct State;
  void Start(std::chrono::milliseconds delay, bool again);

  std::shared_ptr<State> state_;
};

}  // namespace veloria::net
