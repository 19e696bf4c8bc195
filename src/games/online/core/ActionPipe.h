#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace veloria {

// A queue of steps, such as animations, that run one after another. Each step gets a `Turn` object and passes it on to
// whatever it starts. The next step begins when nobody holds this object any more, so it also begins if the step has
// failed or was stopped.
class ActionPipe {
 public:
  using Turn = std::shared_ptr<void>;
  using Step = std::function<void(Turn)>;

  // `owner` is the name of this queue in the log.
  explicit ActionPipe(std::string owner) : owner_(std::move(owner)) {}
  ActionPipe(const ActionPipe&) = delete;

  void Add(std::string name, Step step) { waiting_.push_back({std::move(name), std::move(step)}); }
  // Begins the next waiting step, unless one is still running. Called once a frame.
  void RunNext();
  // Removes all waiting steps. The next step that is added doesn't wait for the end of the one that is still running.
  void Clear();

  // Whether no step is waiting in the queue. The last step may still be running.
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
