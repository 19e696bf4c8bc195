#include "engine/Component.h"

#include "engine/Contain.h"
#include "engine/World.h"

namespace veloria {

Component::~Component() { StopAllRoutines(); }

void Component::SetEnabled(bool isEnabled) {
  if (isEnabled_ == isEnabled) return;
  isEnabled_ = isEnabled;
  if (isAwake_) Settle();
}

void Component::Settle() {
  const bool isShown = object_->IsShown();
  if (isShown && !isAwake_) {
    isAwake_ = true;
    if (type_->setInstance) type_->setInstance(*this);
    Contain(*this, "Awake", [this] { Awake(); });
  }
  if (!isShown) StopAllRoutines();
  // Checks only now whether the component is enabled, because its `Awake` may have hidden or disabled it.
  const bool isOn = isEnabled_ && object_->IsShown();
  if (isOn == isOn_ || !isAwake_) return;
  isOn_ = isOn;
  World::Get().Listen(*this, isOn);
  if (isOn) {
    Contain(*this, "OnEnable", [this] { OnEnable(); });
  } else {
    Contain(*this, "OnDisable", [this] { OnDisable(); });
  }
}

RoutineHandle Component::StartRoutine(Routine routine, std::function<void()> onDone, std::shared_ptr<void> captures) {
  if (!IsShown()) {
    log::Error(object_->Path() + ": " + type_->name + " can't start a routine while it is hidden");
    return {};
  }
  std::erase_if(routines_, [](const RoutineHandle& handle) { return !handle.IsRunning(); });
  RoutineHandle handle = World::Get().scheduler.Create(std::move(routine), std::move(onDone), std::move(captures));
  // Stores the routine's handle before the routine runs, because its first step may already stop all routines of this
  // component.
  routines_.push_back(handle);
  World::Get().scheduler.Run(handle);
  return handle;
}

void Component::ThrowUnplaced() { throw Error("a component has no object yet while it is being constructed"); }

void Component::StopAllRoutines() {
  for (RoutineHandle& handle : std::exchange(routines_, {})) handle.Stop();
}

}  // namespace veloria
