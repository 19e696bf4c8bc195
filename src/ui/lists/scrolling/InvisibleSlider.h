#pragma once

#include <functional>

#include "engine/animation/Curve.h"
#include "engine/input/Pointer.h"
#include "engine/ui/Event.h"

namespace veloria {

// An invisible area that converts the player's drags to two values between 0 and 1, one for each direction. Some time
// after the player has let go, the values slowly return to their defaults.
class InvisibleSlider : public Component, public DragHandler {
 public:
  Vec2 speedModifier{0.002f, -0.005f};  // how much the slider's two values change for each unit of a drag
  float minDragDelta = 1.5f;            // the slider ignores drags that are shorter than this
  float returnToDefaultSpeedModifier = 3;
  // How many seconds after a drag the slider's values begin to return to their defaults.
  float returnToDefaultDuration = 1;
  Curve defaultCurve;
  Vec2 defaultDragLerpValue{-1, -1};

  Event<Vec2> onDragEvent;  // raised with the slider's two values whenever they change; the vertical one comes first
  Event<> onReturnToDefaultEnd;

  // Sets the slider's values to their defaults, which are also those to which it returns after a drag. `listener` is
  // called with each change.
  void InitializeSlider(Vec2 defaultValue, std::function<void(Vec2)> listener);
  // If `replacesValue` is set, `amount` becomes the slider's new value. Otherwise it is the length of a drag by which
  // the value changes.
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

  Vec2 startDragPosition_;
  Vec2 currentLerpValue_;
  RoutineHandle returning_;
  bool isDragging_ = false;
};

}  // namespace veloria
