#pragma once

#include "engine/animation/Curve.h"
#include "engine/input/Pointer.h"
#include "engine/ui/Event.h"

namespace veloria {

// Turns drags over an area into a value between 0 and 1 on each axis. Some time after the finger has gone, the value
// eases back to its default.
class InvisibleSlider : public Component, public DragHandler {
 public:
  Vec2 speedModifier{0.002f, -0.005f};  // change of the value for each unit of the drag
  float minDragDelta = 1.5f;            // a shorter drag doesn't count
  float returnToDefaultSpeedModifier = 3;
  float returnToDefaultDuration = 1;  // the pause before the return
  Curve defaultCurve;
  Vec2 defaultDragLerpValue{-1, -1};

  Event<Vec2> onDragEvent;  // each change; hears (y, x)
  Event<> onReturnToDefaultEnd;

  // Goes to the default, then adds the listener.
  void InitializeSlider(Vec2 defaultValue, std::function<void(Vec2)> listener);
  // Adds the amount times the speed to the value, or puts it in the place of the value.
  void MoveSlider(Vec2 amount, bool replacesValue);
  Vec2 Value() const { return currentLerpValue_; }
  bool IsDragging() const { return isDragging_; }
  // Ending a drag begins the return.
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
