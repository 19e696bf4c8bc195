#include "net/Loop.h"

#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <future>
#include <thread>

#include "base/Log.h"

namespace asio = boost::asio;

namespace veloria::net {

struct Loop::Inside {
  asio::io_context context{1};
  asio::executor_work_guard<asio::io_context::executor_type> work{context.get_executor()};
  std::thread thread;
};

Loop::Loop() : inside_(std::make_unique<Inside>()) {
  inside_->thread = std::thread([&context = inside_->context] {
    // One broken step must not take the others' links down.
    while (!log::Guard("Network loop", [&] { context.run(); })) {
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
  // A stopped loop has no thread any more, so nothing can run beside the caller.
  if (thread == std::this_thread::get_id() || thread == std::thread::id()) return work();
  std::packaged_task<void()> task(work);
  Post([&task] { task(); });
  task.get_future().get();
}

asio::io_context& Loop::Context() { return inside_->context; }

struct Timer::State : std::enable_shared_from_this<State> {
  State(Loop& loop, std::function<void()> work) : timer(loop.Context()), work(std::move(work)) {}

  void Wait(std::chrono::steady_clock::time_point due, std::chrono::milliseconds interval) {
    timer.expires_at(due);
    // A wait that was called off may already be on its way, so each one checks that it is still the latest.
    timer.async_wait([self = shared_from_this(), turn = ++turn_, due, interval](boost::system::error_code) {
      if (turn != self->turn_) return;
      if (interval.count() > 0) self->Wait(std::max(due + interval, std::chrono::steady_clock::now()), interval);
      self->work();
    });
  }

  void Stop() {
    ++turn_;
    timer.cancel();
  }

  asio::steady_timer timer;
  std::function<void()> work;
  unsigned turn_ = 0;
};

Timer::Timer(Loop& loop, std::function<void()> work) : state_(std::make_shared<State>(loop, std::move(work))) {}
Timer::~Timer() { Stop(); }

void Timer::Start(std::chrono::milliseconds delay, bool again) {
  Stop();
  state_->Wait(std::chrono::steady_clock::now() + delay, again ? delay : std::chrono::milliseconds(0));
}

void Timer::Stop() { state_->Stop(); }

}  // namespace veloria::net
