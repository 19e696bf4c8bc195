#pragma once

#include "engine/animation/Curve.h"
#include "engine/ui/ScrollRect.h"

namespace veloria {

// Scrolls a view to a point or an object, at once or gradually. Gradual scrolling is a routine that the caller starts
// on a component of its own. Only one such routine may run for a view at a time.
class ScrollRectUtil {
 public:
  using OnDone = std::function<void()>;

  // The normalized position that puts a point of the content, counted from its lower left corner, into the middle of
  // the view. An axis that can't scroll keeps its position.
  static Vec2 CalculateFocusedScrollPosition(const ScrollRect& view, Vec2 focusPoint);
  static Vec2 CalculateFocusedScrollPosition(const ScrollRect& view, const Object& item);
  static void FocusAtPoint(ScrollRect& view, Vec2 focusPoint);
  static void FocusOnItem(ScrollRect& view, const Object& item);

  // Scrolls to a point of the content in 1 / `speed` seconds, slowing down at the end. This goes on while the game is
  // paused.
  static Routine FocusAtPointCoroutine(Ref<ScrollRect> view, Vec2 focusPoint, float speed);
  static Routine FocusOnItemCoroutine(Ref<ScrollRect> view, Ref<Object> item, float speed);

  // Scrolls a view until `target` is level with `scrollerCenter`, or the view has reached one of its ends. The view's
  // content must rest at its anchor. Without a curve the speed is constant.
  static Routine IEVerticalScrollToTransformTarget(Ref<ScrollRect> view, Ref<Object> target, Ref<Object> scrollerCenter,
                                                   float scrollDuration, std::optional<Curve> curve = {},
                                                   OnDone onDone = {});
  static Routine IEHorizontalScrollToTransformTarget(Ref<ScrollRect> view, Ref<Object> target,
                                                     Ref<Object> scrollerCenter, float scrollDuration,
                                                     std::optional<Curve> curve = {}, OnDone onDone = {});
  // Scrolls a view at once so that `target` is level with `scrollerCenter`.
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
