/*
 * Holds planned answers in one list under a mutex. Plan turns a request's JSON into an entry, Take
 * hands out the first entry for a path, and Wait delays a thread until the time is up or End is
 * called.
 */
#include "server/TestAnswers.h"

#include "base/Clock.h"
#include "base/Json.h"

namespace veloria::server {

void TestAnswers::Add(TestAnswer answer) {
  const std::lock_guard lock(mutex_);
  answers_.push_back(std::move(answer));
}

HttpResponse TestAnswers::Plan(const HttpRequest& request) {
  const Json plan = Json::Parse(request.body);
  TestAnswer answer{.path = plan["path"].As<std::string>(),
                    .body = plan.GetChecked("body", ""),
                    .delay = std::chrono::milliseconds(plan.GetChecked("delay_ms", 0)),
                    .times = plan.GetChecked("times", 1)};
  if (plan.Has("changes")) {
    for (const auto& [part, other] : plan["changes"].Members()) answer.changes[part] = other.As<std::string>();
  }
  if (plan.Has("status")) answer.status = plan["status"].As<int>();
  Add(std::move(answer));
  return {};
}

std::optional<TestAnswer> TestAnswers::Take(const std::string& path) {
  const std::lock_guard lock(mutex_);
  for (auto answer = answers_.begin(); answer != answers_.end(); ++answer) {
    if (answer->path != path) continue;
    const TestAnswer taken = *answer;
    // With `times` at 2, the first call leaves 1 and the second erases the entry. The copy has to
    // come first, since erasing destroys the original.
    if (--answer->times <= 0) answers_.erase(answer);
    return taken;
  }
  return {};
}

void TestAnswers::Wait(std::chrono::milliseconds delay) {
  const Clock::time_point due = Clock::now() + delay;
  // A test that controls the clock doesn't wake this thread when the answer is due.
  const std::chrono::milliseconds step = Clock::IsShared() ? std::chrono::milliseconds(1) : delay;
  // Sleeping releases the mutex, so other threads can still plan and take answers meanwhile.
  std::unique_lock lock(mutex_);
  while (!ended_ && Clock::now() < due) ending_.wait_for(lock, step);
}

void TestAnswers::End() {
  const std::lock_guard lock(mutex_);
  // Set under the mutex, so that no thread misses it between its check and its sleep.
  ended_ = true;
  ending_.notify_all();
}

}  // namespace veloria::server
