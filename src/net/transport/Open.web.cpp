#include <emscripten/eventloop.h>

#include <algorithm>

#include "base/Error.h"
#include "base/Log.h"
#include "net/transport/HostSearch.h"
#include "net/transport/WebSocketLink.h"

// A browser's page has a single thread and opens links by WebSocket alone, so this file stands for all others of this
// folder.

namespace veloria::net {

namespace {

// Work that the browser does later, unless the object that wants it is gone by then.
struct Task {
  std::function<void()> work;
  std::weak_ptr<void> owner;
};

void Do(void* given) {
  const std::unique_ptr<Task> task(static_cast<Task*>(given));
  if (const auto owner = task->owner.lock()) log::Guard("Network", task->work);
}

int DoLater(std::chrono::milliseconds delay, const std::shared_ptr<void>& owner, std::function<void()> work) {
  return emscripten_set_timeout(Do, static_cast<double>(delay.count()), new Task{std::move(work), owner});
}

}  // namespace

struct Loop::Inside {
  std::shared_ptr<int> life = std::make_shared<int>();
};

Loop::Loop() : inside_(std::make_unique<Inside>()) {}
Loop::~Loop() = default;
void Loop::Post(std::function<void()> work) {
  if (inside_->life) DoLater(std::chrono::milliseconds(0), inside_->life, std::move(work));
}
void Loop::Run(const std::function<void()>& work) { work(); }
void Loop::Stop() { inside_->life.reset(); }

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

struct HostSearch::Result {};

HostSearch::HostSearch(Loop& loop, const std::string& host, std::function<void(const std::string&)> found)
    : look_(loop, [host, found = std::move(found)] { found(host); }) {
  look_.Once(std::chrono::milliseconds(0));
}

std::shared_ptr<Link> OpenLink(Loop& loop, const LinkTarget& target, LinkOwner& owner) {
  return OpenWebSocketLink(loop, target, owner);
}

std::shared_ptr<Link> OpenWebSocketLink(Loop&, const LinkTarget&, LinkOwner&, const WebSocketWay&) {
  throw Error("the page has no link yet");
}

DatagramKey::DatagramKey(const std::string&, Side side) : side_(side) {}

}  // namespace veloria::net
