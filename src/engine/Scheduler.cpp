#include "engine/Scheduler.h"

#include "base/Log.h"

namespace veloria {

Routine::~Routine() {
  if (handle_) handle_.destroy();
}

RoutineHandle::RoutineHandle(const RoutineHandle& other) : task_(RefBase::IsCopying() ? nullptr : other.task_) {}

bool RoutineHandle::IsRunning() const { return task_ && task_->root && !task_->isStopped; }

void RoutineHandle::Stop() {
  if (task_ && task_->root) task_->scheduler->Stop(*task_);
}

void Routine::promise_type::unhandled_exception() {
  failed = true;
  log::Guard("Routine", [] { throw; });
}

// When a routine ends, the routine that waits for it goes on at once, in the same frame, unless both were stopped
// meanwhile.
std::coroutine_handle<> Routine::promise_type::Final::await_suspend(Handle handle) noexcept {
  const promise_type& promise = handle.promise();
  if (!promise.parent || promise.task->isStopped) return std::noop_coroutine();
  return promise.parent;
}

void RoutineWait::await_suspend(Routine::Handle handle) {
  RoutineTask& task = *handle.promise().task;
  task.waiting = handle;
  task.scheduler->Wait(task, *this);
}

Scheduler::~Scheduler() {
  const auto free = [](std::vector<Entry>& entries) {
    for (Entry& entry : entries) Free(*entry.task);
  };
  free(nextFrame_);
  free(endOfFrame_);
  free(asked_);
  for (; !sleeping_.empty(); sleeping_.pop()) Free(*sleeping_.top().task);
}

RoutineHandle Scheduler::Create(Routine routine, std::function<void()> onDone, std::shared_ptr<void> captures) {
  auto task = std::make_shared<RoutineTask>();
  task->scheduler = this;
  task->onDone = std::move(onDone);
  task->captures = std::move(captures);
  task->root = std::exchange(routine.handle_, nullptr);
  task->root.promise().task = task.get();
  task->waiting = task->root;
  return RoutineHandle(task);
}

void Scheduler::Wait(RoutineTask& task, RoutineWait& wait) {
  // A routine that was stopped doesn't begin another wait. Its memory is freed when its present step returns.
  if (task.isStopped) return;
  task.waitNumber = ++lastNumber_;
  const bool isTimed = wait.kind == RoutineWait::Kind::Time || wait.seconds >= 0;
  Entry entry{task.shared_from_this(), task.waitNumber, isTimed ? now_ + wait.seconds : 1e300,
              std::move(wait.condition)};
  switch (wait.kind) {
    case RoutineWait::Kind::Frame:
      nextFrame_.push_back(std::move(entry));
      break;
    case RoutineWait::Kind::EndOfFrame:
      endOfFrame_.push_back(std::move(entry));
      break;
    case RoutineWait::Kind::Time:
      sleeping_.push(std::move(entry));
      break;
    case RoutineWait::Kind::Condition:
      asked_.push_back(std::move(entry));
      break;
  }
}

void Scheduler::BeginFrame(double now) {
  now_ = now;
  lastOfOldFrame_ = lastNumber_;
}

void Scheduler::RunDue() {
  std::vector<Entry> due;
  std::vector<Entry> tooNew;
  const auto take = [&](Entry entry) { (entry.number <= lastOfOldFrame_ ? due : tooNew).push_back(std::move(entry)); };
  for (Entry& entry : std::exchange(nextFrame_, {})) take(std::move(entry));
  nextFrame_ = std::exchange(tooNew, {});
  for (Entry& entry : std::exchange(asked_, {})) take(std::move(entry));
  asked_ = std::exchange(tooNew, {});
  for (; !sleeping_.empty() && sleeping_.top().due <= now_; sleeping_.pop()) take(sleeping_.top());
  for (Entry& entry : tooNew) sleeping_.push(std::move(entry));
  std::sort(due.begin(), due.end(), [](const Entry& a, const Entry& b) { return a.number < b.number; });
  for (Entry& entry : due) {
    if (entry.task->waitNumber != entry.number || entry.task->isStopped) continue;
    if (entry.condition && entry.due > now_) {
      bool holds = false;
      if (!log::Guard("Condition of a routine", [&] { holds = entry.condition(); })) {
        Stop(*entry.task);
        continue;
      }
      if (!holds) {
        // The routine goes on waiting, so its condition is checked again in the next frame. But if the condition itself
        // has stopped the routine, nothing more is checked.
        if (!entry.task->isStopped) asked_.push_back(std::move(entry));
        continue;
      }
    }
    Resume(entry.task);
  }
}

void Scheduler::RunEndOfFrame() {
  for (const Entry& entry : std::exchange(endOfFrame_, {})) {
    if (entry.task->waitNumber == entry.number && !entry.task->isStopped) Resume(entry.task);
  }
}

void Scheduler::Resume(const std::shared_ptr<RoutineTask>& task) {
  task->isInside = true;
  task->waiting.resume();
  task->isInside = false;
  if (task->isStopped) {
    Free(*task);
  } else if (task->root.done()) {
    const bool isWell = !task->root.promise().failed;
    auto onDone = std::move(task->onDone);
    Free(*task);
    if (isWell && onDone) log::Guard("End of a routine", onDone);
  }
}

void Scheduler::Stop(RoutineTask& task) {
  task.isStopped = true;
  if (!task.isInside) Free(task);
  // Destroys the condition for which the stopped routine was waiting, and with it everything that the condition owns,
  // such as a download.
  for (Entry& entry : asked_) {
    if (entry.task.get() == &task) entry.condition = nullptr;
  }
}

void Scheduler::Free(RoutineTask& task) {
  // Destroys the outermost routine, and with it all routines for which it waits.
  if (auto root = std::exchange(task.root, nullptr)) root.destroy();
  task.onDone = nullptr;
  task.captures = nullptr;
}

}  // namespace veloria
