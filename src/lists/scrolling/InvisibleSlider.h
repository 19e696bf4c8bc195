#pragma once

#include "engine/animation/Curve.h"
#include "engine/input/Pointer.h"
#include "engine/ui/Event.h"

namespace veloria {

// Turns drags over an area into a value between 0 and 1 on each axis. Some time after the player has let go, the value
// eases back to its default.
class InvisibleSlider : public Component, public DragHandler {
 public:
  Vec2 speedModifier{0.002f, -0.005f};  // how much the value changes for each unit of the drag
  float minDragDelta = 1.5f;            // shorter drags don't count
  float returnToDefaultSpeedModifier = 3;
  float returnToDefaultDuration = 1;  // how many seconds the slider waits before its value returns to the default
  Curve defaultCurve;
  Vec2 defaultDragLerpValue{-1, -1};

  Event<Vec2> onDragEvent;  // called with each change of the slider's value, as (y, x)
  Event<> onReturnToDefaultEnd;

  // Sets the slider's value to its default, and then adds a listener for changes.
  void InitializeSlider(Vec2 defaultValue, std::function<void(Vec2)> listener);
  // Moves the slider's value by `amount` times its speed, or sets it to `amount`.
  void MoveSlider(Vec2 amount, bool replacesValue);
  Vec2 Value() const { return currentLerpValue_; }
  bool IsDragging() const { return isDragging_; }
  // Begins or ends a drag on the slider. After the drag, the value returns slowly to its default.
  void SetDragging(bool isDragging);

  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override { SetDragging(false); }
  static void Describe(Type& type);

 private:
  Routine ReturnToDefault();

  Vec2 startDragPos_;
  Vec2 currentLerpValue_;
  RoutineHandle returning_;
  bool isDragging_ = false;
};

}  // namespace veloria
