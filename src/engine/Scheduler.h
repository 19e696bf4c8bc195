#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <queue>
#include <vector>

#include "engine/Ref.h"
#include "engine/Routine.h"

namespace veloria {

// A routine that a component has started, together with the routines for which it waits.
struct RoutineTask : std::enable_shared_from_this<RoutineTask> {
  Scheduler* scheduler = nullptr;
  Routine::Handle root;
  Routine::Handle waiting;  // when routines wait for each other, the innermost one, for whose end all the others wait
  // Numbers the routine's waits, so that the end of an earlier wait can be recognised and ignored.
  std::uint64_t waitNumber = 0;
  bool isInside = false;  // whether the routine's code is running at this moment, and isn't waiting
  bool isStopped = false;
  std::function<void()> onDone;
  std::shared_ptr<void> captures;  // if the routine is a lambda, the variables that it has captured
};

// Continues each routine when the time or event for which it waits has come. Routines that are waiting cost no
// processor time.
class Scheduler {
 public:
  Scheduler() = default;
  ~Scheduler();
  Scheduler(const Scheduler&) = delete;

  // Takes over a routine without running it. `onDone` is called when the routine ends normally, but not when it is
  // stopped or throws.
  RoutineHandle Create(Routine routine, std::function<void()> onDone, std::shared_ptr<void> captures);
  // Runs a routine for the first time, up to its first wait.
  void Run(const RoutineHandle& handle) { Resume(handle.task_); }

  // Must be called when a frame begins. Waits that begin after this call end in the next frame at the earliest.
  void BeginFrame(double now);
  // Continues all routines whose waits are over, in the order in which they began to wait.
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
