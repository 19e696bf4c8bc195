#pragma once

#include <cstdint>
#include <memory>
#include <queue>
#include <vector>

#include "engine/Ref.h"
#include "engine/Routine.h"

namespace veloria {

// One started routine with all the routines it waits for.
struct RoutineTask : std::enable_shared_from_this<RoutineTask> {
  Scheduler* scheduler = nullptr;
  Routine::Handle root;
  Routine::Handle waiting;       // the innermost routine, which stands at a wait
  std::uint64_t waitNumber = 0;  // names the present wait; entries with another number are stale
  bool isInside = false;         // its code is running now
  bool isStopped = false;
  std::function<void()> onDone;
  std::shared_ptr<void> captures;  // of the lambda whose routine this is
};

// Runs the routines when their waits are over. Sleeping ones cost nothing.
class Scheduler {
 public:
  Scheduler() = default;
  ~Scheduler();
  Scheduler(const Scheduler&) = delete;

  // Takes a routine over. `onDone` is called when it ends well, not when it is stopped or throws.
  RoutineHandle Create(Routine routine, std::function<void()> onDone, std::shared_ptr<void> captures);
  // Runs it for the first time, up to its first wait.
  void Run(const RoutineHandle& handle) { Resume(handle.task_); }

  // Waits that begin after this belong to the new frame, so they end in the next one at the earliest.
  void BeginFrame(double now);
  // Resumes, in the order in which they began to wait, all routines whose waits are over.
  void RunDue();
  void RunEndOfFrame();

 private:
  friend class RoutineHandle;
  friend struct RoutineWait;
  friend struct Routine::promise_type::Final;

  struct Entry {
    std::shared_ptr<RoutineTask> task;
    std::uint64_t number;
    double due;
    std::function<bool()> condition;
    bool operator>(const Entry& other) const { return due != other.due ? due > other.due : number > other.number; }
  };

  void Wait(RoutineTask& task, RoutineWait& wait);
  void Resume(const std::shared_ptr<RoutineTask>& task);
  void Stop(RoutineTask& task);
  static void Free(RoutineTask& task);

  double now_ = 0;
  std::uint64_t lastNumber_ = 0;
  std::uint64_t lastOfOldFrame_ = 0;
  std::vector<Entry> nextFrame_;
  std::vector<Entry> endOfFrame_;
  std::vector<Entry> asked_;
  std::priority_queue<Entry, std::vector<Entry>, std::greater<>> sleeping_;
};

}  // namespace veloria
