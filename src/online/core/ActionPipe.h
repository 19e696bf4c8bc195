#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace veloria {

// Runs what waits in it one after the other: at most one step a frame, and none before the last one has ended. A step
// gets its turn and lasts as long as anybody holds it: a routine that shows something takes it as an argument. So no
// step can forget to let the next one in, whether it ends well, throws or is stopped.
class ActionPipe {
 public:
  using Turn = std::shared_ptr<void>;
  using Step = std::function<void(Turn)>;

  // `owner` is the name under which the log knows the pipe.
  explicit ActionPipe(std::string owner) : owner_(std::move(owner)) {}
  ActionPipe(const ActionPipe&) = delete;

  void Add(std::string name, Step step) { waiting_.push_back({std::move(name), std::move(step)}); }
  // Begins the next step, if it is time. Called once a frame.
  void RunNext();
  // Forgets what waits, and doesn't wait for the running step any more.
  void Clear();

  // Nothing waits; the last step may still be running.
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
