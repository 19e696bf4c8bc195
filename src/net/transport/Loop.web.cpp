#include "net/transport/Loop.h"

#include <deque>

#include "base/Later.h"
#include "base/Log.h"

namespace veloria::net {

// A page has a single thread, so the browser itself calls what waits here.
struct Loop::Inside {
  std::deque<std::function<void()>> waiting;
  std::shared_ptr<int> life = std::make_shared<int>();

  void Work() {
    while (!waiting.empty()) {
      const std::function<void()> work = std::move(waiting.front());
      waiting.pop_front();
      log::Guard("Network loop", work);
    }
  }
};

Loop::Loop() : inside_(std::make_unique<Inside>()) {}
Loop::~Loop() = default;

void Loop::Post(std::function<void()> work) {
  inside_->waiting.push_back(std::move(work));
  if (inside_->waiting.size() == 1) DoLater({}, inside_->life, [inside = inside_.get()] { inside->Work(); });
}

void Loop::Run(const std::function<void()>& work) {
  inside_->Work();
  work();
}

void Loop::Stop() { inside_ = std::make_unique<Inside>(); }

struct Timer::State {
  std::function<void()> work;
  // Each start of the timer has a life of its own, which ends when the timer is started anew or stopped.
  std::shared_ptr<int> life;
};

Timer::Timer(Loop&, std::function<void()> work) : state_(std::make_shared<State>(std::move(work))) {}
Timer::~Timer() { Stop(); }
void Timer::Stop() { state_->life.reset(); }
void Timer::Start(std::chrono::milliseconds delay, bool again) {
  state_->life = std::make_shared<int>();
  DoLater(delay, state_->life, [this, delay, again, state = state_] {
    again ? Start(delay, true) : Stop();
    state->work();
  });
}

}  // namespace veloria::net
