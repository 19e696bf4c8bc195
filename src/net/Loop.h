#pragma once

#include <functional>
#include <memory>

#include "base/Clock.h"

namespace boost::asio {
class io_context;
}

namespace veloria::net {

// A thread that serves sockets and timers. Work that runs on the same loop needs no locks against each other.
class Loop {
 public:
  Loop();
  // Stops the loop.
  ~Loop();
  Loop(const Loop&) = delete;
  Loop& operator=(const Loop&) = delete;

  // Runs `work` on the loop's thread, after all work that was posted before. Any thread may call this.
  void Post(std::function<void()> work);

  // Runs `work` on the loop's thread and waits for its end. On that thread itself the work runs at once.
  void Run(const std::function<void()>& work);

  // Ends the thread after its present piece of work and drops the rest. Must not be called on the loop's thread.
  void Stop();

  boost::asio::io_context& Context();

 private:
  struct Inside;
  std::unique_ptr<Inside> inside_;
};

// Runs its work on the loop's thread when the time has come. A timer must be started, stopped and destroyed on that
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
