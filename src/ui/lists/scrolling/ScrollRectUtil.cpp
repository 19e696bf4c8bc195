/*
 * Scrolls a ScrollRect to a point or an object, either at once or over several frames. One group
 * of functions calculates a normalized position between 0 and 1 and sets it directly or glides
 * there through LerpToScrollPositionCoroutine. The other group brings a target beside a center
 * object by setting the content's anchored position, through ScrollTo or JumpTo. The last routine
 * needs no center object and puts the target in the middle of the view. Goals are calculated once,
 * before the movement, so a target that moves meanwhile isn't followed.
 */
#include "ui/lists/scrolling/ScrollRectUtil.h"

#include "engine/World.h"

namespace veloria {

namespace {

// Returns a reference, so that the chosen coordinate can be written as well as read.
float& Along(Vec2& place, bool isVertical) { return isVertical ? place.y : place.x; }

// Calculates how far a scroll view's content has to move, vertically or horizontally, until the object `target` is
// beside `center`.
Vec2 PlaceFor(const ScrollRect& view, const Object& target, const Object& center, bool isVertical) {
  // Both points are converted to the view's own space, so that their difference doesn't depend on
  // the scale of the canvas around it. The coordinate across the scrolling direction is copied
  // from `wanted`, so its difference is 0. For a vertical view with the center at (10, 50) and the
  // target at a height of 20, the result is (0, 30).
  const Matrix toView = view.GetObject().WorldMatrix().Inverse();
  const Vec2 wanted = (toView * center.Position()).Xy();
  Vec2 present = wanted;
  Along(present, isVertical) = isVertical ? (toView * target.Position()).y : (toView * target.Position()).x;
  return wanted - present;
}

Routine ScrollTo(Ref<ScrollRect> view, Ref<Object> target, Ref<Object> center, float seconds,
                 std::optional<Curve> curve, ScrollRectUtil::OnDone onDone, bool isVertical) {
  const Vec2 from = view->content->AnchoredPosition();
  Vec2 to = PlaceFor(*view, *target, *center, isVertical);
  for (float progress = 0; progress < 1;) {
    // A duration of 0 or less finishes in a single step and avoids a division by zero.
    progress = seconds > 0 ? progress + Time::DeltaTime() / seconds : 1;
    view->content->SetAnchoredPosition(Lerp(from, to, Clamp01(curve ? curve->Evaluate(progress) : progress)));
    co_await EndOfFrame();
    Vec2 position = view->NormalizedPosition();
    // The content has reached one of its ends. Its present place becomes the goal, because the
    // assignment after the loop would otherwise push it on beyond the end.
    if (Along(position, isVertical) >= 1 || Along(position, isVertical) <= 0) {
      to = view->content->AnchoredPosition();
      break;
    }
  }
  view->content->SetAnchoredPosition(to);
  if (onDone) onDone();
}

Routine JumpTo(Ref<ScrollRect> view, Ref<Object> target, Ref<Object> center, ScrollRectUtil::OnDone onDone,
               bool isVertical) {
  // The place is measured at the end of one frame and applied at the end of the next, so `onDone`
  // is called in the later frame.
  co_await EndOfFrame();
  const Vec2 to = PlaceFor(*view, *target, *center, isVertical);
  co_await EndOfFrame();
  view->content->SetAnchoredPosition(to);
  if (onDone) onDone();
}

Routine LerpToScrollPositionCoroutine(Ref<ScrollRect> view, Vec2 target, float speed) {
  const Vec2 start = view->NormalizedPosition();
  // Unscaled time lets the glide go on while the game's time is slowed or stopped. `speed` is the
  // share of the way per second, so 2 takes half a second; it must be above 0, or the loop never
  // ends.
  for (float t = 0; t < 1; t += speed * Time::UnscaledDeltaTime()) {
    // The glide starts fast and slows down: when `t` is 0.5, three quarters of the way are done.
    view->SetNormalizedPosition(Lerp(start, target, 1 - (1 - t) * (1 - t)));
    co_await NextFrame();
  }
  // The loop ends before a step with `t` at 1 is shown, so the exact goal is set here.
  view->SetNormalizedPosition(target);
}

}  // namespace

// `focusPoint` is measured from the content's lower left corner, before the content's scale is
// applied. A direction that is switched off, or in which the content fits into the window, keeps
// its present position; this also prevents a division by zero.
Vec2 ScrollRectUtil::CalculateFocusedScrollPosition(const ScrollRect& view, Vec2 focusPoint) {
  const Vec2 scale = view.content->LocalScale().Xy();
  const Vec2 content = view.content->Size() * scale;
  const Vec2 window = view.content->Parent()->Size();
  const Vec2 point = focusPoint * scale;
  Vec2 position = view.NormalizedPosition();
  if (view.horizontal && window.x < content.x) {
    // With content 1000 wide and a window of 200, the point 500 gives (500 - 100) / 800 = 0.5. The
    // point 50 would give a negative position and is clamped to 0, because the content's edge
    // can't be centered.
    position.x = Clamp01((point.x - window.x / 2) / (content.x - window.x));
  }
  if (view.vertical && window.y < content.y) {
    position.y = Clamp01((point.y - window.y / 2) / (content.y - window.y));
  }
  return position;
}

Vec2 ScrollRectUtil::CalculateFocusedScrollPosition(const ScrollRect& view, const Object& item) {
  const Object& content = *view.content;
  const Vec3 middle = item.WorldMatrix() * Vec3(item.LocalRect().Center());
  const Vec2 point = (content.WorldMatrix().Inverse() * middle).Xy();
  // Local coordinates start at the pivot, but the other overload counts from the corner. For a
  // width of 1000 and a pivot of 0.5, -100 becomes 400.
  return CalculateFocusedScrollPosition(view, point + content.Size() * content.Pivot());
}

void ScrollRectUtil::FocusAtPoint(ScrollRect& view, Vec2 focusPoint) {
  view.SetNormalizedPosition(CalculateFocusedScrollPosition(view, focusPoint));
}

void ScrollRectUtil::FocusOnItem(ScrollRect& view, const Object& item) {
  view.SetNormalizedPosition(CalculateFocusedScrollPosition(view, item));
}

Routine ScrollRectUtil::FocusAtPointCoroutine(Ref<ScrollRect> view, Vec2 focusPoint, float speed) {
  co_await LerpToScrollPositionCoroutine(view, CalculateFocusedScrollPosition(*view, focusPoint), speed);
}

Routine ScrollRectUtil::FocusOnItemCoroutine(Ref<ScrollRect> view, Ref<Object> item, float speed) {
  co_await LerpToScrollPositionCoroutine(view, CalculateFocusedScrollPosition(*view, *item), speed);
}

Routine ScrollRectUtil::IEVerticalScrollToTransformTarget(Ref<ScrollRect> view, Ref<Object> target,
                                                          Ref<Object> scrollerCenter, float scrollDuration,
                                                          std::optional<Curve> curve, OnDone onDone) {
  co_await EndOfFrame();  // at the end of the frame, the sizes of all objects in the scroll view are known
  co_await ScrollTo(view, target, scrollerCenter, scrollDuration, std::move(curve), std::move(onDone), true);
}

Routine ScrollRectUtil::IEHorizontalScrollToTransformTarget(Ref<ScrollRect> view, Ref<Object> target,
                                                            Ref<Object> scrollerCenter, float scrollDuration,
                                                            std::optional<Curve> curve, OnDone onDone) {
  // There is no wait for the end of the frame here as in the vertical variant, so the layout must
  // be complete when the routine starts.
  return ScrollTo(std::move(view), std::move(target), std::move(scrollerCenter), scrollDuration, std::move(curve),
                  std::move(onDone), false);
}

Routine ScrollRectUtil::IEVerticalFocusAtTransformTargetWithCenter(Ref<ScrollRect> view, Ref<Object> target,
                                                                   Ref<Object> scrollerCenter, OnDone onDone) {
  return JumpTo(std::move(view), std::move(target), std::move(scrollerCenter), std::move(onDone), true);
}

Routine ScrollRectUtil::IEHorizontalFocusAtTransformTargetWithCenter(Ref<ScrollRect> view, Ref<Object> target,
                                                                     Ref<Object> scrollerCenter, OnDone onDone) {
  return JumpTo(std::move(view), std::move(target), std::move(scrollerCenter), std::move(onDone), false);
}

Routine ScrollRectUtil::IEVerticalScrollToTransformTarget(Ref<ScrollRect> view, Ref<Object> target,
                                                          float scrollDuration, std::optional<Curve> curve,
                                                          float firstWaitValue, OnDone onDone) {
  if (firstWaitValue > 0) co_await Seconds(firstWaitValue);
  co_await EndOfFrame();
  const Object& content = *view->content;
  const float window = view->GetObject().Size().y;
  const float hidden = content.Size().y - window;
  // Content that fits into the view has nothing to scroll, but `onDone` is still called.
  if (hidden > 0) {
    // Calculates the scroll position at which `target` is in the middle of the scroll view. The position is measured
    // from the upper edge of the content.
    const float depth = -(content.WorldMatrix().Inverse() * target->Position()).y;
    // The content's pivot must be at its upper edge for `depth` to count from there. With content
    // 1000 high and a view of 200, 800 are hidden; a target at a depth of 500 gives an offset of
    // 400 and the position 0.5. A depth of 50 gives the offset 0 and the position 1, the top.
    const float offset = std::clamp(depth - window / 2, 0.0f, hidden);
    const float to = Clamp01(1 - offset / hidden);
    const float from = view->NormalizedPosition().y;
    // With a duration of 0 the loop is skipped, so nothing is divided by zero and the view jumps
    // straight to the goal.
    for (float past = 0; past < scrollDuration;) {
      past += Time::DeltaTime();
      const float part = past / scrollDuration;
      view->SetVerticalNormalizedPosition(Lerp(from, to, Clamp01(curve ? curve->Evaluate(part) : part)));
      co_await NextFrame();
    }
    // Needed for an exact end, because a curve may finish at a value other than 1.
    view->SetVerticalNormalizedPosition(to);
  }
  if (onDone) onDone();
}

}  // namespace veloria
