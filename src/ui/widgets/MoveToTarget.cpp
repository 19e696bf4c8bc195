/*
 * Moves the object by a share of the remaining way in each frame, once the routine from Start has
 * set isMove. Without a target it stays where it is.
 */
#include "ui/widgets/MoveToTarget.h"

#include "engine/Describe.h"
#include "engine/World.h"

namespace veloria {

VELORIA_COMPONENT(MoveToTarget)

void MoveToTarget::Describe(Type& type) {
  VELORIA_OPTIONAL_FIELDS(MoveToTarget, target);
  VELORIA_FIELDS(MoveToTarget, turn, scale, speed, waitTime);
}

void MoveToTarget::Start() {
  StartRoutine([this]() -> Routine {
    co_await Seconds(waitTime);
    isMove = true;
  });
}

void MoveToTarget::Update() {
  if (!isMove || !target) return;
  constexpr float arrived = 2;
  Object& object = GetObject();
  // At speed 5 a frame of 0.02 seconds covers a tenth of the remaining way. The clamp keeps a long
  // frame from overshooting.
  const float part = Clamp01(Time::DeltaTime() * speed);
  object.SetPosition(Lerp(object.Position(), target->Position(), part));
  object.SetLocalRotation(Slerp(object.LocalRotation(), Quaternion::FromEuler(turn), 2 * part));
  object.SetLocalScale(Lerp(object.LocalScale(), Vec3(scale, 1), part));
  // Steps that are shares of the way never quite reach the target, so a distance below 2 counts as
  // arrival.
  if ((target->Position() - object.Position()).Length() < arrived) object.Destroy();
}

}  // namespace veloria
