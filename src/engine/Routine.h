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

// Work that takes several frames, written as a coroutine. A component starts a routine and owns it.
//
//   Routine Dealer::Deal(int cards) {             // takes its arguments by value: they must outlive the first wait
//     for (int i = 0; i < cards; ++i) {
//       DealOne(i);
//       co_await Seconds(0.06f);
//     }
//     co_await Gather();                          // runs another routine to its end
//     co_await Until([this] { return isChosen; });
//   }
//   handle = StartRoutine(Deal(13));              // runs at once up to its first wait
//
// A routine ends when its object is hidden or destroyed. If it throws, the error is logged, and only this routine ends.
class [[nodiscard]] Routine {
 public:
  struct promise_type;
  using Handle = std::coroutine_handle<promise_type>;

  // Whether a routine may take an argument of this type. References and string views aren't allowed, because the text
  // or object behind them may be gone after the routine's first wait.
  template <typename T>
  static constexpr bool Lasts = !std::is_reference_v<T> && !std::is_same_v<std::remove_cv_t<T>, std::string_view>;

  Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
  Routine& operator=(Routine&&) = delete;
  ~Routine();

  // Lets a routine wait for another one, which it owns. The result is true if the other routine ended normally, and
  // false if it threw.
  auto operator co_await() &&;

 private:
  friend class Scheduler;
  explicit Routine(Handle handle) : handle_(handle) {}
  Handle handle_;
};

// A handle by which a running routine can be stopped. When a component is copied, the copy's handles are empty, because
// routines aren't copied.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  RoutineHandle(const RoutineHandle& other);
  RoutineHandle(RoutineHandle&&) noexcept = default;
  RoutineHandle& operator=(const RoutineHandle&) = default;
  RoutineHandle& operator=(RoutineHandle&&) noexcept = default;

  bool IsRunning() const;

  // Stops the routine, and also the one that it waits for, but not those that it only started. A routine may stop
  // itself; its present step then runs to the next wait. Has no effect on an empty handle or a finished routine.
  void Stop();

 private:
  friend class Scheduler;
  explicit RoutineHandle(std::shared_ptr<RoutineTask> task) : task_(std::move(task)) {}
  std::shared_ptr<RoutineTask> task_;
};

// The types below are what a routine can wait for. Every wait except `EndOfFrame` lasts at least until the next frame.
struct NextFrame {};
// Lets a routine wait until the frame has been drawn.
struct EndOfFrame {};
// Lets a routine wait for some seconds of the game's time: at twice the time scale the wait takes half as long.
struct Seconds {
  explicit Seconds(float seconds) : seconds(seconds) {}
  float seconds;
};
// Lets a routine wait until the condition holds. The condition is checked once a frame.
struct Until {
  explicit Until(std::function<bool()> condition) : condition(std::move(condition)) {}
  std::function<bool()> condition;
};
struct While {
  explicit While(std::function<bool()> condition) : condition(std::move(condition)) {}
  std::function<bool()> condition;
};
// Lets a routine wait until the condition holds, but no longer than this many seconds of the game's time.
struct SecondsOr {
  SecondsOr(float seconds, std::function<bool()> condition) : seconds(seconds), condition(std::move(condition)) {}
  float seconds;
  std::function<bool()> condition;
};

// Suspends a routine until the event or time for which it waits has come.
struct RoutineWait {
  enum class Kind { Frame, EndOfFrame, Time, Condition };
  Kind kind = Kind::Frame;
  // The longest time to wait, in seconds; below zero there is no limit.
  float seconds = 0;
  std::function<bool()> condition;  // if this function is given, the routine's wait ends as soon as it returns true

  bool await_ready() const noexcept { return false; }
  void await_suspend(Routine::Handle handle);
  void await_resume() const noexcept {}
};

struct Routine::promise_type {
  // The task to which this routine belongs: a started routine and all the routines for which it waits.
  RoutineTask* task = nullptr;
  Handle parent;  // the routine that waits for the end of this one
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
  // Waits for a routine that was started separately, without owning it.
  static RoutineWait await_transform(RoutineHandle handle) {
    return {RoutineWait::Kind::Condition, -1, [handle = std::move(handle)] { return !handle.IsRunning(); }};
  }
  // Waits for any object with a function `IsDone`, such as a scene that is being loaded.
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

// A routine's arguments must be passed by value, because the routine may outlive its caller. The only exception is the
// first one: if the routine is a method, that is the object to which the method belongs.
template <typename First, typename... Rest>
struct std::coroutine_traits<veloria::Routine, First, Rest...> {
  static_assert((veloria::Routine::Lasts<Rest> && ...), "a routine outlives its caller: take its arguments by value");
  using promise_type = veloria::Routine::promise_type;
};
