#pragma once

#include <functional>

#include "engine/animation/Curve.h"
#include "engine/ui/ScrollRect.h"

namespace veloria {

// Functions that scroll a view to a certain point or object, either at once or with an animation. Animations are
// routines that the caller has to start. There may be only one at a time for each view.
class ScrollRectUtil {
 public:
  using OnDone = std::function<void()>;

  // Calculates the scroll position, from 0 to 1, at which a point of the content lies in the middle of the view. The
  // point is measured from the content's lower left corner. A direction in which the view can't scroll keeps its value.
  static Vec2 CalculateFocusedScrollPosition(const ScrollRect& view, Vec2 focusPoint);
  static Vec2 CalculateFocusedScrollPosition(const ScrollRect& view, const Object& item);
  static void FocusAtPoint(ScrollRect& view, Vec2 focusPoint);
  static void FocusOnItem(ScrollRect& view, const Object& item);

  // Scrolls smoothly until a point or an object of the content lies in the middle of the view. This takes 1 / `speed`
  // seconds, even if the game is paused.
  static Routine FocusAtPointCoroutine(Ref<ScrollRect> view, Vec2 focusPoint, float speed);
  static Routine FocusOnItemCoroutine(Ref<ScrollRect> view, Ref<Object> item, float speed);

  // Scrolls smoothly until `target` is beside the object `scrollerCenter`, or the view has reached its end. `curve`
  // sets how the speed changes. Without it the speed is constant.
  static Routine IEVerticalScrollToTransformTarget(Ref<ScrollRect> view, Ref<Object> target, Ref<Object> scrollerCenter,
                                                   float scrollDuration, std::optional<Curve> curve = {},
                                                   OnDone onDone = {});
  static Routine IEHorizontalScrollToTransformTarget(Ref<ScrollRect> view, Ref<Object> target,
                                                     Ref<Object> scrollerCenter, float scrollDuration,
                                                     std::optional<Curve> curve = {}, OnDone onDone = {});
  // Scrolls without an animation so that `target` is beside the object `scrollerCenter`.
  static Routine IEVerticalFocusAtTransformTargetWithCenter(Ref<ScrollRect> view, Ref<Object> target,
                                                            Ref<Object> scrollerCenter, OnDone onDone = {});
  static Routine IEHorizontalFocusAtTransformTargetWithCenter(Ref<ScrollRect> view, Ref<Object> target,
                                                              Ref<Object> scrollerCenter, OnDone onDone = {});

  // Scrolls `target` into the middle of the view after a pause. Does nothing if the view shows its whole content.
  static Routine IEVerticalScrollToTransformTarget(Ref<ScrollRect> view, Ref<Object> target, float scrollDuration,
                                                   std::optional<Curve> curve = {}, float firstWaitValue = 0,
                                                   OnDone onDone = {});
};

}  // namespace veloria
