#pragma once

#include <concepts>
#include <coroutine>
#include <functional>
#include <memory>
#include <string_view>
#include <type_traits>
#include <utility>

namespace veloria {

class Component;
class Scheduler;
struct RoutineTask;

// Work that spans frames: a coroutine that a component starts and owns.
//
//   Routine Dealer::Deal(int cards) {             // arguments by value: they must outlive the first wait
//     for (int i = 0; i < cards; ++i) {
//       DealOne(i);
//       co_await Seconds(0.06f);
//     }
//     co_await Gather();                          // another routine, to its end
//     co_await Until([this] { return isChosen; });
//   }
//   handle = StartRoutine(Deal(13));              // runs at once up to its first wait
//
// It ends when its object is hidden or destroyed. What it throws is logged and ends it alone.
class [[nodiscard]] Routine {
 public:
  struct promise_type;
  using Handle = std::coroutine_handle<promise_type>;

  // Whether an argument of this type is still there after the first wait.
  template <typename T>
  static constexpr bool Lasts = !std::is_reference_v<T> && !std::is_same_v<std::remove_cv_t<T>, std::string_view>;

  Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
  Routine& operator=(Routine&&) = delete;
  ~Routine();

  // Waits for a routine of one's own. Gives true when it ended well, false when it threw.
  auto operator co_await() &&;

 private:
  friend class Scheduler;
  explicit Routine(Handle handle) : handle_(handle) {}
  Handle handle_;
};

// A started routine. Copies of a component don't run what the original runs, so a copied handle is empty.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  RoutineHandle(const RoutineHandle& other);
  RoutineHandle(RoutineHandle&&) noexcept = default;
  RoutineHandle& operator=(const RoutineHandle&) = default;
  RoutineHandle& operator=(RoutineHandle&&) noexcept = default;

  bool IsRunning() const;

  // Stops it together with the routine it is waiting for, not with those it merely started. A routine may stop itself:
  // the present step then runs to its next wait. Harmless for an empty or finished one.
  void Stop();

 private:
  friend class Scheduler;
  explicit RoutineHandle(std::shared_ptr<RoutineTask> task) : task_(std::move(task)) {}
  std::shared_ptr<RoutineTask> task_;
};

// The waits. Each one lasts at least until the next frame, but for EndOfFrame.
struct NextFrame {};
// After the frame was drawn.
struct EndOfFrame {};
// Scaled time: a doubled time scale halves the wait.
struct Seconds {
  explicit Seconds(float seconds) : seconds(seconds) {}
  float seconds;
};
// Until the condition holds; it is asked once a frame.
struct Until {
  explicit Until(std::function<bool()> condition) : condition(std::move(condition)) {}
  std::function<bool()> condition;
};
struct While {
  explicit While(std::function<bool()> condition) : condition(std::move(condition)) {}
  std::function<bool()> condition;
};
// Until the condition holds, but no longer than some scaled seconds.
struct SecondsOr {
  SecondsOr(float seconds, std::function<bool()> condition) : seconds(seconds), condition(std::move(condition)) {}
  float seconds;
  std::function<bool()> condition;
};

// Suspends a routine until the scheduler finds its wait over.
struct RoutineWait {
  enum class Kind { Frame, EndOfFrame, Time, Condition };
  Kind kind = Kind::Frame;
  float seconds = 0;                // Time, Condition: at most this long; below zero: without limit
  std::function<bool()> condition;  // Condition

  bool await_ready() const noexcept { return false; }
  void await_suspend(Routine::Handle handle);
  void await_resume() const noexcept {}
};

struct Routine::promise_type {
  RoutineTask* task = nullptr;  // the started routine that this one belongs to
  Handle parent;                // the routine that waits for this one
  bool failed = false;

  Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
  std::suspend_always initial_suspend() noexcept { return {}; }
  struct Final {
    bool await_ready() noexcept { return false; }
    std::coroutine_handle<> await_suspend(Handle handle) noexcept;
    void await_resume() noexcept {}
  };
  Final final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception();

  static RoutineWait await_transform(NextFrame) { return {}; }
  static RoutineWait await_transform(EndOfFrame) { return {RoutineWait::Kind::EndOfFrame}; }
  static RoutineWait await_transform(Seconds wait) { return {RoutineWait::Kind::Time, wait.seconds}; }
  static RoutineWait await_transform(Until wait) {
    return {RoutineWait::Kind::Condition, -1, std::move(wait.condition)};
  }
  static RoutineWait await_transform(While wait) {
    return {RoutineWait::Kind::Condition, -1, [condition = std::move(wait.condition)] { return !condition(); }};
  }
  static RoutineWait await_transform(SecondsOr wait) {
    return {RoutineWait::Kind::Condition, wait.seconds, std::move(wait.condition)};
  }
  // Waits for a routine that was started on its own, without owning it.
  static RoutineWait await_transform(RoutineHandle handle) {
    return {RoutineWait::Kind::Condition, -1, [handle = std::move(handle)] { return !handle.IsRunning(); }};
  }
  // Waits for anything that can tell whether it is done, such as a scene that loads.
  template <typename Operation>
    requires requires(const Operation& operation) {
      { operation.IsDone() } -> std::same_as<bool>;
    }
  static RoutineWait await_transform(std::shared_ptr<Operation> operation) {
    return {RoutineWait::Kind::Condition, -1, [operation = std::move(operation)] { return operation->IsDone(); }};
  }
  static Routine&& await_transform(Routine&& routine) { return std::move(routine); }
};

inline auto Routine::operator co_await() && {
  struct Awaiter {
    Handle child;
    bool await_ready() const noexcept { return !child; }
    std::coroutine_handle<> await_suspend(Handle parent) noexcept {
      child.promise().task = parent.promise().task;
      child.promise().parent = parent;
      return child;
    }
    bool await_resume() const noexcept { return child && !child.promise().failed; }
  };
  return Awaiter{handle_};
}

}  // namespace veloria

// The first argument may be the object whose method the routine is.
template <typename First, typename... Rest>
struct std::coroutine_traits<veloria::Routine, First, Rest...> {
  static_assert((veloria::Routine::Lasts<Rest> && ...), "a routine outlives its caller: take its arguments by value");
  using promise_type = veloria::Routine::promise_type;
};
