#include "base/Later.h"

#include <emscripten/eventloop.h>

#include "base/Clock.h"
#include "base/Log.h"

namespace veloria {

namespace {

struct Task {
  std::function<void()> work;
  std::weak_ptr<void> owner;
};

// What waits for a simulated clock, by the time at which it is due.
std::multimap<Clock::time_point, std::unique_ptr<Task>> simulated;

void Do(void* given) {
  const std::unique_ptr<Task> task(static_cast<Task*>(given));
  if (const auto owner = task->owner.lock()) log::Guard("Later work", task->work);
}

}  // namespace

void DoLater(std::chrono::milliseconds pause, std::weak_ptr<void> owner, std::function<void()> work) {
  auto task = std::make_unique<Task>(std::move(work), std::move(owner));
  if (Clock::IsShared()) {
    simulated.emplace(Clock::now() + pause, std::move(task));
    return;
  }
  // Browsers slow down the timers of a page that nobody sees, even those that are due at once.
  if (pause.count() <= 0) {
    emscripten_set_immediate(Do, task.release());
  } else {
    emscripten_set_timeout(Do, static_cast<double>(pause.count()), task.release());
  }
}

void DoWhatIsDue() {
  while (!simulated.empty() && simulated.begin()->first <= Clock::now()) {
    Do(simulated.extract(simulated.begin()).mapped().release());
  }
}

}  // namespace veloria
