#pragma once

#include "engine/Object.h"
#include "engine/Routine.h"

namespace veloria {

// What gives an object life. Override the notifications you need (publicly); each is guarded, so that what one throws
// is logged and disturbs no other.
class Component : public Entity {
 public:
  Component() = default;
  // A copy takes the fields of the original; it belongs to another object and has yet to wake.
  Component(const Component& other) : isEnabled_(other.isEnabled_) {}
  ~Component() override;

  // Once, when the object is first shown: inside the call that adds, copies or shows it; in a loaded scene before any
  // start. `static constexpr int awakeOrder` puts a class before (below 0) or after others.
  virtual void Awake() {}
  virtual void OnEnable() {}
  // Once, before the first update, when shown and enabled.
  virtual void Start() {}
  virtual void Update() {}
  // After updates and routines: clips, tweens and animators step here.
  virtual void Animate() {}
  virtual void LateUpdate() {}
  virtual void OnDisable() {}
  // Once, when it has left its parents; only for those that woke.
  virtual void OnDestroy() {}
  virtual void OnPause(bool isPaused) {}
  virtual void OnQuit() {}
  virtual void OnLowMemory() {}

  // Not there yet while the component is being constructed: what needs it belongs into Awake.
  Object& GetObject() const {
    if (!object_) ThrowUnplaced();
    return *object_;
  }
  bool IsShown() const { return object_->IsShown(); }
  bool IsEnabled() const { return isEnabled_; }
  void SetEnabled(bool isEnabled);
  bool IsActiveAndEnabled() const { return isEnabled_ && IsShown(); }
  const Type& GetType() const { return *type_; }

  // Removes the component alone, at the end of the frame.
  void Destroy();
  bool IsDying() const override { return isDying_ || object_->IsDying(); }

  // Runs a routine at once up to its first wait. On a hidden object it logs an error and does nothing. `onDone` is
  // called when it ends well, not when it is stopped or throws.
  RoutineHandle StartRoutine(Routine routine, std::function<void()> onDone = {}) {
    return StartRoutine(std::move(routine), std::move(onDone), nullptr);
  }
  // The same for a lambda, whose captures are kept as long as it runs.
  template <typename Function>
    requires std::is_invocable_r_v<Routine, Function>
  RoutineHandle StartRoutine(Function function, std::function<void()> onDone = {}) {
    const auto kept = std::make_shared<Function>(std::move(function));
    return StartRoutine((*kept)(), std::move(onDone), kept);
  }
  // Stops all routines of this component, also from within one of them.
  void StopAllRoutines();

 private:
  friend class Object;
  friend class World;

  RoutineHandle StartRoutine(Routine routine, std::function<void()> onDone, std::shared_ptr<void> captures);
  [[noreturn]] static void ThrowUnplaced();
  // Brings wake, enable and disable in line with what is now shown and enabled.
  void Settle();

  Object* object_ = nullptr;
  const Type* type_ = nullptr;
  bool isEnabled_ = true;
  bool isAwake_ = false;
  bool isOn_ = false;  // OnEnable was told, OnDisable not yet
  bool isStarted_ = false;
  bool isDying_ = false;
  std::vector<RoutineHandle> routines_;
};

}  // namespace veloria
