#include "ui/widgets/MoveToTarget.h"

#include "engine/World.h"

namespace veloria {

VELORIA_COMPONENT(MoveToTarget)

void MoveToTarget::Describe(Type& type) {
  type.OptionalField("target", &MoveToTarget::target);
  type.Field("turn", &MoveToTarget::turn);
  type.Field("scale", &MoveToTarget::scale);
  type.Field("speed", &MoveToTarget::speed);
  type.Field("waitTime", &MoveToTarget::waitTime);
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
  const float part = Clamp01(Time::DeltaTime() * speed);
  object.SetPosition(Lerp(object.Position(), target->Position(), part));
  object.SetLocalRotation(Slerp(object.LocalRotation(), Quaternion::FromEuler(turn), 2 * part));
  object.SetLocalScale(Lerp(object.LocalScale(), Vec3(scale, 1), part));
  if ((target->Position() - object.Position()).Length() < arrived) object.Destroy();
}

}  // namespace veloria
