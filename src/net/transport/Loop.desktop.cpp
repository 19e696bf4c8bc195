#include "net/transport/Loop.h"

#include <boost/asio/basic_waitable_timer.hpp>
#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/posix/stream_descriptor.hpp>
#include <boost/asio/post.hpp>
#include <future>
#include <map>
#include <thread>

#include "base/Log.h"
#include "base/SharedTime.h"

namespace asio = boost::asio;

namespace veloria::net {

namespace {

using ClockTimer = asio::basic_waitable_timer<Clock>;

// Used in tests, where time is simulated: the timers of this thread's loop, sorted by the time at which they are due.
thread_local std::multimap<Clock::time_point, std::function<void()>> planned;

// Used in tests, where time is simulated. Runs all timers that are due and all tasks that are waiting, and then waits
// for the next message or task, or until the test moves the time on.
void RunBySharedTime(asio::io_context& context) {
  SharedTime::Witness witness;
  // `run_one` returns after each event on a descriptor that the context knows, even if no task awaits it.
  const asio::posix::stream_descriptor bell(context, witness.WakeDescriptor());
  while (!context.stopped()) {
    const Clock::time_point now = Clock::now();
    if (!planned.empty() && planned.begin()->first <= now) {
      planned.extract(planned.begin()).mapped()();
      continue;
    }
    if (context.poll() > 0) continue;
    if (witness.Finish(planned.empty() ? Clock::time_point::max() : planned.begin()->first)) context.run_one();
  }
}

}  // namespace

struct Loop::Inside {
  asio::io_context context{1};
  asio::executor_work_guard<asio::io_context::executor_type> work{context.get_executor()};
  std::thread thread;
};

Loop::Loop() : inside_(std::make_unique<Inside>()) {
  inside_->thread = std::thread([&context = inside_->context] {
    // Runs the network loop. If one of its tasks throws, the error is logged and the loop goes on. Otherwise one
    // mistake would end all connections.
    while (!log::Guard("Network loop", [&] { Clock::IsShared() ? RunBySharedTime(context) : void(context.run()); })) {
    }
  });
}

Loop::~Loop() { Stop(); }

void Loop::Stop() {
  inside_->context.stop();
  if (inside_->thread.joinable()) inside_->thread.join();
}

void Loop::Post(std::function<void()> work) { asio::post(inside_->context, std::move(work)); }

void Loop::Run(const std::function<void()>& work) {
  const std::thread::id thread = inside_->thread.get_id();
  // If the network loop has stopped, its thread no longer exists. So the caller can safely run the task itself.
  if (thread == std::this_thread::get_id() || thread == std::thread::id()) return work();
  std::packaged_task<void()> task(work);
  Post([&task] { task(); });
  task.get_future().get();
}

asio::io_context& Loop::Context() { return inside_->context; }

struct Timer::State : std::enable_shared_from_this<State> {
  State(Loop& loop, std::function<void()> work) : timer(loop.Context()), work(std::move(work)) {}

  void Wait(Clock::time_point due, std::chrono::milliseconds interval) {
    // When a timer is stopped or started again, its earlier call may already be waiting in the queue. The number `turn`
    // shows whether the call is outdated.
    auto end = [weak = weak_from_this(), turn = ++turn_, due, interval] {
      const auto self = weak.lock();
      if (!self || turn != self->turn_) return;
      if (interval.count() > 0) self->Wait(std::max(due + interval, Clock::now()), interval);
      self->work();
    };
    if (Clock::IsShared()) {
      planned.emplace(due, std::move(end));
    } else {
      timer.expires_at(due);
      timer.async_wait([end = std::move(end)](boost::system::error_code) { end(); });
    }
  }

  void Stop() {
    ++turn_;
    timer.cancel();
  }

  ClockTimer timer;
  std::function<void()> work;
  unsigned turn_ = 0;
};

Timer::Timer(Loop& loop, std::function<void()> work) : state_(std::make_shared<State>(loop, std::move(work))) {}
Timer::~Timer() { Stop(); }

void Timer::Start(std::chrono::milliseconds delay, bool again) {
  Stop();
  state_->Wait(Clock::now() + delay, again ? delay : std::chrono::milliseconds(0));
}

void Timer::Stop() { state_->Stop(); }

}  // namespace veloria::net
