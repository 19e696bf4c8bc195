/*
 * Turns drags into a pair of values that stay between 0 and 1 and reports them through
 * `onDragEvent`. Every change goes through MoveSlider, whether it comes from a drag or from the
 * routine that leads back to the default. SetDragging switches between these two sources, so that
 * they don't compete for the value.
 */
#include "ui/lists/scrolling/InvisibleSlider.h"

#include "engine/Describe.h"
#include "engine/World.h"

namespace veloria {

VELORIA_COMPONENT(InvisibleSlider)

void InvisibleSlider::Describe(Type& type) {
  VELORIA_FIELDS(InvisibleSlider, speedModifier, minDragDelta, returnToDefaultSpeedModifier, returnToDefaultDuration,
                 defaultCurve, defaultDragLerpValue, onDragEvent, onReturnToDefaultEnd);
}

void InvisibleSlider::InitializeSlider(Vec2 defaultValue, std::function<void(Vec2)> listener) {
  defaultDragLerpValue = defaultValue;
  MoveSlider(defaultValue, true);
  onDragEvent.Add(std::move(listener));
}

void InvisibleSlider::MoveSlider(Vec2 amount, bool replacesValue) {
  // With the initial `speedModifier`, a drag of (100, -40) adds 0.2 to both values.
  const Vec2 value = replacesValue ? amount : currentLerpValue_ + amount * speedModifier;
  currentLerpValue_ = {Clamp01(value.x), Clamp01(value.y)};
  onDragEvent.Invoke({currentLerpValue_.y, currentLerpValue_.x});
}

void InvisibleSlider::SetDragging(bool isDragging) {
  // The old routine must stop first; otherwise it would pull the value back during a drag, or run
  // beside a second one.
  returning_.Stop();
  if (!isDragging) returning_ = StartRoutine(ReturnToDefault());
  isDragging_ = isDragging;
}

void InvisibleSlider::OnBeginDrag(const PointerEvent& event) {
  startDragPosition_ = event.position;
  // The drag counts only once the pointer has moved beyond `minDragDelta`. Until then the wait for
  // the return starts afresh.
  SetDragging(false);
}

void InvisibleSlider::OnDrag(const PointerEvent& event) {
  if (isDragging_) {
    MoveSlider(event.delta, false);
  } else if ((event.position - startDragPosition_).Length() > minDragDelta) {
    SetDragging(true);
  }
}

Routine InvisibleSlider::ReturnToDefault() {
  co_await Seconds(returnToDefaultDuration);
  // Read after the wait, so that the return begins at the value which the slider has by then.
  const Vec2 start = currentLerpValue_;
  for (float t = 0; t < 1;) {
    if (t > 0.97f) onReturnToDefaultEnd.Invoke();
    co_await EndOfFrame();
    t += Time::DeltaTime() * returnToDefaultSpeedModifier;
    MoveSlider(Lerp(start, defaultDragLerpValue, Clamp01(defaultCurve.Evaluate(t))), true);
  }
  MoveSlider(defaultDragLerpValue, true);
}

}  // namespace veloria
