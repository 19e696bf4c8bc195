#include "engine/ui/ScrollRect.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/DrawOrder.h"
#include "engine/draw/Group.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Mirror.h"

namespace veloria {

VELORIA_COMPONENT(ScrollRect)

namespace {

constexpr float elasticSeconds = 0.1f;
// The part of its speed that scrolling content still has one second after the player has thrown it.
constexpr float keptAfterOneSecond = 0.135f;

// Shortens a pull beyond the end of scrolled content: the further the pull goes, the less the content follows the
// finger.
float Soften(float gap, float view) {
  if (view <= 0) return 0;
  const float pulled = std::abs(gap);
  return std::copysign((1 - 1 / (pulled * 0.55f / view + 1)) * view, gap);
}

// Whether a drag along one axis would bring more of the content into view.
bool HasMore(const ScrollRect& view, Vec2 drag) {
  if (!view.content) return false;
  const Vec2 range = view.Range();
  const Vec2 position = view.NormalizedPosition();
  const auto hasMore = [](float way, float length, float at) {
    return way != 0 && length * (way > 0 ? at : 1 - at) > 1;
  };
  return (view.horizontal && hasMore(drag.x, range.x, position.x)) ||
         (view.vertical && hasMore(drag.y, range.y, position.y));
}

// Whether a drag should scroll an outer view instead of this one. That is so if this view has no more content to show
// in the direction of the drag, but the outer view has.
bool LeavesToOthers(const ScrollRect& view, Vec2 drag) {
  bool haveOthersMore = false;
  ForEachAbove<ScrollRect>(view.GetObject(), [&](const auto& other) { haveOthersMore |= HasMore(other, drag); });
  return haveOthersMore && !HasMore(view, drag);
}

}  // namespace

void ScrollRect::Describe(Type& type) {
  VELORIA_FIELDS(ScrollRect, content, horizontal, vertical, fade, changed, onBeginDrag, onScroll, onEndDrag);
}

void ScrollRect::OnLanguage() {
  if (!content) return;
  const float start = IsRightToLeft() ? 1.0f : 0.0f;
  const Vec2 size = content->Size();
  const Vec2 pivot{horizontal ? start : 0.5f, vertical ? 1.0f : 0.5f};
  content->SetPivot(pivot);
  content->SetAnchors({horizontal ? start : 0, vertical ? 1.0f : 0}, {horizontal ? start : 1, 1});
  content->SetSize(size);
  content->SetAnchoredPosition({});
  if (Mirror* mirror = content->Find<Mirror>()) mirror->turnsPlace = false;
  if (Layout* layout = content->Find<Layout>()) layout->fits = true;
}

Vec2 ScrollRect::Corner() const {
  return content->LocalPosition().Xy() + content->LocalRect().Corner() * content->LocalScale().Xy() -
         GetObject().LocalRect().Corner();
}

Vec2 ScrollRect::Range() const {
  const Vec2 hidden = content->Size() * content->LocalScale().Xy() - GetObject().Size();
  return {std::max(0.0f, hidden.x), std::max(0.0f, hidden.y)};
}

Vec2 ScrollRect::NormalizedPosition() const {
  const Vec2 range = Range();
  const Vec2 corner = Corner();
  // Content that is smaller than the view can't scroll. It is always at its beginning: at the side where reading
  // begins, and at the top.
  return {range.x > 0 ? -corner.x / range.x : IsRightToLeft() ? 1.0f : 0.0f, range.y > 0 ? -corner.y / range.y : 1};
}

void ScrollRect::SetNormalizedPosition(Vec2 position) {
  const Vec2 range = Range();
  const Vec2 corner = Corner();
  MoveBy({horizontal && range.x > 0 ? -position.x * range.x - corner.x : 0,
          vertical && range.y > 0 ? -position.y * range.y - corner.y : 0});
}

void ScrollRect::MoveBy(Vec2 step) {
  if (step != Vec2{}) content->SetAnchoredPosition(content->AnchoredPosition() + step);
}

Vec2 ScrollRect::Gap() const {
  const Vec2 corner = Corner();
  const Vec2 size = content->Size() * content->LocalScale().Xy();
  const Vec2 view = GetObject().Size();
  const auto gap = [](float from, float length, float viewLength, bool startsAtEnd) {
    // Content that is shorter than the view lies at the top, or at the side where reading begins.
    if (length <= viewLength) return startsAtEnd ? viewLength - length - from : -from;
    return from > 0 ? -from : std::max(0.0f, viewLength - length - from);
  };
  return {horizontal ? gap(corner.x, size.x, view.x, IsRightToLeft()) : 0,
          vertical ? gap(corner.y, size.y, view.y, true) : 0};
}

void ScrollRect::ForwardDrag(void (DragHandler::*tell)(const PointerEvent&), PointerEvent event) const {
  if (std::exchange(event.isHandedOn, true)) return;
  ForEachAbove<DragHandler>(GetObject(), [&](DragHandler& handler) { (handler.*tell)(event); });
}

void ScrollRect::Enclose(DrawOrder& order) { order.state.scrolled = content.Get(); }

Vec2 ScrollRect::Followed(Vec2 way) const {
  Vec2 followed{horizontal ? way.x : 0, vertical ? way.y : 0};
  ForEachAbove<DragHandler>(GetObject(), [&](const DragHandler& other) {
    const Vec2 there = other.Followed(way);
    if (there.x != 0) followed.x = way.x;
    if (there.y != 0) followed.y = way.y;
  });
  return followed;
}

void ScrollRect::OnPotentialDrag(const PointerEvent& event) {
  ForwardDrag(&DragHandler::OnPotentialDrag, event);
  velocity = {};
}

void ScrollRect::OnBeginDrag(const PointerEvent& event) {
  const float x = std::abs(event.delta.x);
  const float y = std::abs(event.delta.y);
  const Vec2 along = !horizontal || x < y ? Vec2{0, event.delta.y} : Vec2{event.delta.x, 0};
  handsOn_ = (!horizontal && x > y) || (!vertical && x < y) || LeavesToOthers(*this, along);
  isDragged_ = !handsOn_;
  dragged_ = {};
  if (handsOn_) {
    ForwardDrag(&DragHandler::OnBeginDrag, event);
  } else {
    onBeginDrag.Invoke();
  }
}

void ScrollRect::OnDrag(const PointerEvent& event) {
  if (handsOn_) ForwardDrag(&DragHandler::OnDrag, event);
  if (!isDragged_ || !content) return;
  Vec2 step{horizontal ? event.delta.x : 0, vertical ? event.delta.y : 0};
  const Vec2 view = GetObject().Size();
  const Vec2 before = Gap();
  MoveBy(step);
  const Vec2 gap = Gap();
  // When content is dragged beyond its end, it follows the finger less and less.
  const auto back = [&](float was, float is, float length) {
    if (std::abs(is) <= std::abs(was)) return 0.0f;
    return (is - was) - (Soften(is, length) - Soften(was, length));
  };
  const Vec2 correction{back(before.x, gap.x, view.x), back(before.y, gap.y, view.y)};
  MoveBy(correction);
  dragged_ += step + correction;
  onScroll.Invoke();
}

void ScrollRect::OnEndDrag(const PointerEvent& event) {
  if (std::exchange(handsOn_, false)) ForwardDrag(&DragHandler::OnEndDrag, event);
  if (std::exchange(isDragged_, false)) onEndDrag.Invoke();
}

int ScrollRect::EntriesTurned(float notches) {
  turned_ += notches;
  const float entries = std::trunc(turned_);
  turned_ -= entries;
  return static_cast<int>(entries);
}

void ScrollRect::OnWheel(const PointerEvent& event) {
  if (!content) return;
  const bool isSideways = std::abs(event.delta.x) > std::abs(event.delta.y);
  // The drag that would move the content in the same direction as this turn of the mouse wheel.
  const Vec2 drag = isSideways ? Vec2{-event.delta.x, 0} : Vec2{0, -event.delta.y};
  Ref<ScrollRect> other;
  bool liesInPage = false;
  ForEachAbove<ScrollRect>(GetObject(), [&](ScrollRect& view) {
    if (!other && HasMore(view, drag)) other = view;
    liesInPage |= HasMore(view, drag) || HasMore(view, drag * -1);
  });
  if (other && !HasMore(*this, drag)) return other->OnWheel(event);
  // A vertical mouse wheel also scrolls a horizontal row, unless the page around the row can scroll vertically.
  if (isSideways ? !horizontal : !vertical && liesInPage) return;
  velocity = {};
  Turn(isSideways ? event.delta.x * (IsRightToLeft() ? -1 : 1) : -event.delta.y);
}

void ScrollRect::Turn(float notches) {
  if (onWheel) {
    if (const int entries = EntriesTurned(notches)) onWheel(entries);
    return;
  }
  constexpr float wheelStep = 80;
  const float way = notches * wheelStep;
  MoveBy(vertical ? Vec2{0, way} : Vec2{IsRightToLeft() ? way : -way, 0});
  MoveBy(Gap());
}

void ScrollRect::Glide(float seconds) {
  const Vec2 gap = Gap();
  const auto glide = [&](float& speed, float missing) {
    if (missing != 0) {
      const float step = SmoothDamp(0, missing, speed, elasticSeconds, seconds);
      if (std::abs(missing - step) > 0.5f) return step;
      speed = 0;
      return missing;
    }
    speed *= std::pow(keptAfterOneSecond, seconds);
    if (std::abs(speed) < 1) speed = 0;
    return speed * seconds;
  };
  MoveBy({glide(velocity.x, gap.x), glide(velocity.y, gap.y)});
}

void ScrollRect::FadeEdges() const {
  const Vec2 before = Corner() * -1;
  const Vec2 after = content->Size() * content->LocalScale().Xy() - GetObject().Size() - before;
  GetObject().Get<Mask>().fade = {std::clamp(vertical ? before.y : before.x, 0.0f, fade),
                                  std::clamp(vertical ? after.y : after.x, 0.0f, fade), vertical};
}

void ScrollRect::LateUpdate() {
  if (!content) return;
  const float seconds = Time::UnscaledDeltaTime();
  if (isDragged_ && seconds > 0) {
    velocity = Lerp(velocity, std::exchange(dragged_, {}) / seconds, Clamp01(seconds * 10));
  } else if (!isDragged_) {
    Glide(seconds);
  }
  if (fade > 0) FadeEdges();
  const Vec2 corner = Corner();
  if (corner == lastCorner_) return;
  const bool isFirst = lastCorner_.x == 1e9f;
  lastCorner_ = corner;
  OnMoved();
  if (!isFirst) changed.Invoke(NormalizedPosition());
}

void ScrollRect::OnDisable() {
  isDragged_ = false;
  velocity = {};
}

}  // namespace veloria
