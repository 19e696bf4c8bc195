#pragma once

#include <functional>

#include "engine/Object.h"
#include "engine/Routine.h"

namespace veloria {

// A component gives an object its behaviour. Derived classes override those of the functions below that they need, such
// as `Update`, and declare them public. If one of these functions throws, the error is logged, and other components go
// on.
class Component : public Entity {
 public:
  Component() = default;
  // A copied component has the same fields as the original, but belongs to another object. `Awake` hasn't been called
  // for it yet.
  Component(const Component& other) : isEnabled_(other.isEnabled_) {}
  ~Component() override;

  // Called once, when the object is first shown, and before the function that shows, adds or copies it returns. In a
  // loaded scene every component's `Awake` is called before any `Start`. Classes with a `static constexpr int
  // awakeOrder` below 0 come before all others, and those above 0 after them.
  virtual void Awake() {}
  virtual void OnEnable() {}
  // Called once, before the first update, when the component is shown and enabled.
  virtual void Start() {}
  virtual void Update() {}
  // Called in each frame after all calls of `Update` and all routines. Animations take their next step here.
  virtual void Animate() {}
  virtual void LateUpdate() {}
  virtual void OnDisable() {}
  // Called once, when the component is destroyed. Not called if its object was never shown.
  virtual void OnDestroy() {}
  virtual void OnPause(bool isPaused) {}
  virtual void OnQuit() {}
  virtual void OnLowMemory() {}

  // The object to which this component belongs. It isn't known yet in the component's constructor, so code that needs
  // it must be in `Awake`.
  Object& GetObject() const {
    if (!object_) ThrowUnplaced();
    return *object_;
  }
  bool IsShown() const { return object_->IsShown(); }
  bool IsEnabled() const { return isEnabled_; }
  void SetEnabled(bool isEnabled);
  bool IsActiveAndEnabled() const { return isEnabled_ && IsShown(); }
  const Type& GetType() const { return *type_; }

  bool IsDying() const override { return object_->IsDying(); }

  // Starts a routine, which runs at once up to its first wait. If the object is hidden, an error is logged, and nothing
  // is started. `onDone` is called when the routine ends normally, but not when it is stopped or throws.
  RoutineHandle StartRoutine(Routine routine, std::function<void()> onDone = {}) {
    return StartRoutine(std::move(routine), std::move(onDone), nullptr);
  }
  // Starts a lambda as a routine. Its captures are kept as long as the routine runs.
  template <typename Function>
    requires std::is_invocable_r_v<Routine, Function>
  RoutineHandle StartRoutine(Function function, std::function<void()> onDone = {}) {
    const auto kept = std::make_shared<Function>(std::move(function));
    return StartRoutine((*kept)(), std::move(onDone), kept);
  }
  // Stops all routines of this component. One of these routines may also call this function.
  void StopAllRoutines();

 private:
  friend class Object;
  friend class World;

  RoutineHandle StartRoutine(Routine routine, std::function<void()> onDone, std::shared_ptr<void> captures);
  [[noreturn]] static void ThrowUnplaced();
  // Calls `Awake`, `OnEnable` or `OnDisable` if the component was just shown, hidden, enabled or disabled.
  void Settle();

  Object* object_ = nullptr;
  const Type* type_ = nullptr;
  bool isEnabled_ = true;
  bool isAwake_ = false;
  bool isOn_ = false;  // whether `OnEnable` was called for this component, and `OnDisable` not since then
  bool isStarted_ = false;
  std::vector<RoutineHandle> routines_;
};

}  // namespace veloria
