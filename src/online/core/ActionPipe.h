#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace veloria {

// A queue of steps that run one after the other: at most one begins in a frame, and none before the last one has ended.
// A running step holds a turn object and lasts as long as anybody holds it: a coroutine that shows something takes it
// as an argument. So the next step always gets its turn, whether this one ends well, throws or is stopped.
class ActionPipe {
 public:
  using Turn = std::shared_ptr<void>;
  using Step = std::function<void(Turn)>;

  // `owner` is the name under which the log mentions this queue of steps.
  explicit ActionPipe(std::string owner) : owner_(std::move(owner)) {}
  ActionPipe(const ActionPipe&) = delete;

  void Add(std::string name, Step step) { waiting_.push_back({std::move(name), std::move(step)}); }
  // Begins the next waiting step, unless one is still running. Called once a frame.
  void RunNext();
  // Removes all waiting steps from the queue, and no longer waits for the running step to end.
  void Clear();

  // Whether the queue holds no waiting step; the step that began last may still be running.
  bool IsEmpty() const { return waiting_.empty(); }
  bool IsBusy() const { return !running_.expired(); }

 private:
  struct Entry {
    std::string name;
    Step step;
  };

  const std::string owner_;
  std::deque<Entry> waiting_;
  std::weak_ptr<void> running_;
};

}  // namespace veloria
