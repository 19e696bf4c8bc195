/*
 * Plays the clip for each camera state and turns the look target by drags. A drag is kept in
 * value_ as two fractions of the allowed range, which SetRotateValue turns into degrees in angles_
 * and applies to camLookTarget. Awake puts both at the resting view; when a drag ends, SwingBack
 * leads value_ there again, frame by frame.
 */
#include "games/ludo/LudoCameraManager.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/Animation.h"

namespace veloria {

VELORIA_COMPONENT(LudoCameraManager)
VELORIA_COMPONENT(ShakeBoardHelper)

void ShakeBoardHelper::StartShake() { GetObject().Get<Animation>().Play(); }

bool ShakeBoardHelper::TryStopShake() {
  Animation& shake = GetObject().Get<Animation>();
  if (!shake.IsPlaying()) return false;
  shake.Rewind();
  shake.Stop();
  return true;
}

void LudoCameraManager::Describe(Type& type) {
  VELORIA_FIELDS(LudoCameraManager, camAnimations, camAnim, camLookTarget, shakeBoardHelper, defaultTargetRot,
                 minTargetRot, maxTargetRot);
}

void LudoCameraManager::Awake() {
  value_ = DefaultValue();
  angles_ = defaultTargetRot;
}

void LudoCameraManager::SetCamState(LudoCamState camState, int winnerIndex, bool instant, bool force) {
  if (camState == camState_ && !force) return;
  camState_ = camState;
  StartRoutine(ShowState(camState, winnerIndex, instant));
}

// The clip's index is the state's number, plus the seat for a win: Win is 2, so winner 1 gets clip
// 3. A negative winner or an index past the list starts no clip.
Routine LudoCameraManager::ShowState(LudoCamState camState, int winnerIndex, bool instant) {
  if (!instant) co_await Seconds(5);
  std::size_t clip = static_cast<std::size_t>(camState);
  if (camState == LudoCamState::Win) {
    if (winnerIndex < 0) co_return;
    clip += static_cast<std::size_t>(winnerIndex);
  }
  if (clip < camAnimations.size()) camAnim->Play(camAnimations[clip]);
}

Vec2 LudoCameraManager::DefaultValue() const {
  const auto part = [](float angle, float least, float most) { return (angle - least) / (most - least); };
  return {part(defaultTargetRot.x, minTargetRot.x, maxTargetRot.x),
          part(defaultTargetRot.y, minTargetRot.y, maxTargetRot.y)};
}

void LudoCameraManager::SetRotateValue(Vec3 value) {
  shakeBoardHelper->TryStopShake();
  const auto turn = [](float& angle, float part, float least, float most) {
    if (part == -1) return;
    // Takes the shorter way round the circle: from 270 to 450 is 180 degrees, and from 350 to 10
    // is 20, not -340.
    float way = std::fmod(most - least + 360, 360.0f);
    if (way > 180) way -= 360;
    angle = least + Clamp01(part) * way;
  };
  turn(angles_.x, value.x, minTargetRot.x, maxTargetRot.x);
  turn(angles_.y, value.y, minTargetRot.y, maxTargetRot.y);
  turn(angles_.z, value.z, minTargetRot.z, maxTargetRot.z);
  camLookTarget->SetLocalEuler(angles_);
}

void LudoCameraManager::OnDrag(const PointerEvent& event) {
  if (!canRotate_) return;
  // A drag across the whole board leads through the whole range.
  const Vec2 size = GetObject().Size();
  // Vertical movement counts double, so half the height already covers the whole x range.
  value_ = {Clamp01(value_.x - event.delta.y / size.y * 2), Clamp01(value_.y + event.delta.x / size.x)};
  SetRotateValue({value_.x, value_.y, -1});
}

void LudoCameraManager::OnEndDrag(const PointerEvent&) {
  // Only one swing may run, or two routines would both write value_.
  swinging_.Stop();
  swinging_ = StartRoutine(SwingBack());
}

Routine LudoCameraManager::SwingBack() {
  Vec2 velocity;
  // The damping only comes closer and closer to its goal, so the loop ends at a small distance and
  // the exact value is set afterwards.
  while ((value_ - DefaultValue()).Length() > 0.001f) {
    value_ = SmoothDamp(value_, DefaultValue(), velocity, 0.15f, Time::DeltaTime());
    SetRotateValue({value_.x, value_.y, -1});
    co_await NextFrame();
  }
  value_ = DefaultValue();
  SetRotateValue({value_.x, value_.y, -1});
}

}  // namespace veloria
