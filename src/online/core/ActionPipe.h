#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace veloria {

// Runs the steps that wait in it one after the other: at most one a frame, and none before the last one has ended. A
// step gets its turn and lasts as long as anybody holds that turn: a routine that shows something takes it as an
// argument. So no step can forget to let the next one in, whether it ends well, throws or is stopped.
class ActionPipe {
 public:
  using Turn = std::shared_ptr<void>;
  using Step = std::function<void(Turn)>;

  // `owner` is the name under which the log knows the pipe.
  explicit ActionPipe(std::string owner) : owner_(std::move(owner)) {}
  ActionPipe(const ActionPipe&) = delete;

  void Add(std::string name, Step step) { waiting_.push_back({std::move(name), std::move(step)}); }
  // Begins the next step, if it is time for one. Called once a frame.
  void RunNext();
  // Forgets all steps that wait, and waits no longer for the running one.
  void Clear();

  // Whether no step waits; the last one may still be running.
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
