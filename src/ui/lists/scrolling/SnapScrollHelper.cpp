/*
 * Turns the scroll rect's events into glides that bring one item's middle to snapToObject. The end
 * of a drag starts WaitAndSnap, which lets the list slow down, picks an item and hands it to
 * SnapTo; taps and wheel steps go to SnapTo directly. SnapTo and GoToMap both lead to ScrollTo,
 * which starts Glide to move the content frame by frame. The chosen index follows in CheckIndex
 * once an item is near enough, so during a glide lastActiveIndex_ can lag behind aim_.
 */
#include "ui/lists/scrolling/SnapScrollHelper.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/ui/Layout.h"
#include "ui/lists/scrolling/SnapScrollManager.h"

namespace veloria {

VELORIA_COMPONENT(SnapScrollHelper)

namespace {

Vec2 Middle(const Object& object) { return (object.WorldMatrix() * Vec3(object.LocalRect().Center())).Xy(); }

}  // namespace

void SnapScrollHelper::Describe(Type& type) {
  VELORIA_FIELDS(SnapScrollHelper, scrollRect, scrollType, snappingEnabled, snapSpeedMultiplier, stopScrollVelocity,
                 stopScrollVerticalVelocity, stopScrollMaxWait, snapCurve, snapToObject, initialSnapSpeed,
                 initialSnapCurve, changeSize, minSize, maxSize, minDistance, maxDistance, snapSoundDistance,
                 minSnapDistance, index, onSnapped, closestSnapPositionChanged);
}

void SnapScrollHelper::Awake() {
  scrollRect->changed.Add([this](Vec2) { CheckSize(); });
  scrollRect->onEndDrag.Add([this] { TrySnapChild(); });
  scrollRect->onScroll.Add([this] { StopGlides(); });
  scrollRect->changed.Add([this](Vec2) { CheckIndex(); });
  if (snappingEnabled) scrollRect->onWheel = [this](int entries) { ScrollBy(entries); };
}

void SnapScrollHelper::Reopen() {
  opening.Invoke();
  if (SnapScrollManager::instance) {
    // A list that has no entry yet gets 0 here, because operator[] of the map adds the missing
    // one, so it opens at its first item.
    lastActiveIndex_ = SnapScrollManager::instance->lastActiveIndexes[index];
  }
  UpdateChildren();
}

void SnapScrollHelper::Start() {
  CollectChildren();
  onChildrenInitialized.Invoke(children);
  CheckSize();
}

void SnapScrollHelper::CollectChildren() {
  children.clear();
  for (const auto& child : scrollRect->content->Children()) {
    if (child->IsActive() && !child->IsDying()) children.emplace_back(*child);
  }
}

int SnapScrollHelper::PresentChild() {
  if (lastActiveIndex_ < 0 || lastActiveIndex_ >= static_cast<int>(children.size())) lastActiveIndex_ = 0;
  return lastActiveIndex_;
}

void SnapScrollHelper::UpdateChildren() {
  StopGlides();
  CollectChildren();
  if (!children.empty()) {
    // PlaceFor measures world positions, so the layout must be up to date before it is called. The
    // clamp below picks a valid item without changing lastActiveIndex_: with 3 items and a
    // remembered 5, the list shows item 2.
    LayoutNow(scrollRect->GetObject());
    const int last = static_cast<int>(children.size()) - 1;
    scrollRect->StopMovement();
    MoveContentTo(PlaceFor(*children[static_cast<std::size_t>(std::clamp(lastActiveIndex_, 0, last))]));
    CheckSize();
  }
  onChildrenInitialized.Invoke(children);
}

float SnapScrollHelper::DistanceFromSnapTarget(const Object& child) const {
  return (Middle(child) - Middle(*snapToObject)).Length();
}

void SnapScrollHelper::CheckSize() {
  if (!changeSize) return;
  for (const auto& child : scrollRect->content->Children()) {
    // The range is negative when maxDistance is the larger one, and the two signs cancel out. With
    // distances 10 and 100, an item 55 away gives (55 - 100) / -90 = 0.5, halfway between minSize
    // and maxSize.
    const float range = minDistance - maxDistance;
    const float part = range == 0 ? 0 : Clamp01((DistanceFromSnapTarget(*child) - maxDistance) / range);
    child->SetLocalScale(Lerp(minSize, maxSize, part));
  }
}

void SnapScrollHelper::CheckIndex() {
  for (std::size_t i = 0; i < children.size(); ++i) {
    if (!children[i] || DistanceFromSnapTarget(*children[i]) >= snapSoundDistance) continue;
    const int present = static_cast<int>(i);
    // The new index is stored before the events go out, so listeners that ask for ActiveIndex
    // already get it. If no item is near enough, the old choice stays.
    const bool hasChanged = std::exchange(lastActiveIndex_, present) != present;
    if (SnapScrollManager::instance) {
      SnapScrollManager::instance->lastActiveIndexes[index] = present;
    }
    if (hasChanged) {
      onSnapped.Invoke();
      closestSnapPositionChanged.Invoke(present);
    }
    return;
  }
}

void SnapScrollHelper::StopGlides() {
  snapping_.Stop();
  gliding_.Stop();
}

void SnapScrollHelper::ScrollBy(int entries) {
  if (children.empty()) return;
  // Must run before StopGlides, since aim_ counts only while a glide runs. If item 1 is chosen and
  // the list still glides to item 2, one more step leads to 3; counting from the chosen item would
  // give 2 again.
  const auto aim = gliding_.IsRunning() ? std::ranges::find(children, aim_) : children.end();
  const int from = aim == children.end() ? PresentChild() : static_cast<int>(aim - children.begin());
  const int last = static_cast<int>(children.size()) - 1;
  StopGlides();
  SnapTo(children[static_cast<std::size_t>(std::clamp(from + entries, 0, last))]);
}

void SnapScrollHelper::SnapTo(const Ref<Object>& target) {
  onSnappedToTarget.Invoke(target);
  ScrollTo(target, true);
}

void SnapScrollHelper::OnTap(const PointerEvent& event) {
  const auto tapped = std::ranges::find_if(
      children, [&](const Ref<Object>& child) { return child && child->WorldRect().Contains(event.position); });
  if (!snappingEnabled || tapped == children.end() || tapped - children.begin() == PresentChild()) return;
  StopGlides();
  SnapTo(*tapped);
}

void SnapScrollHelper::TrySnapChild() {
  if (children.empty()) return;
  StopGlides();
  if (snappingEnabled && snapToObject) snapping_ = StartRoutine(WaitAndSnap());
}

Routine SnapScrollHelper::WaitAndSnap() {
  // Ends the wait early once the list is slow enough or pulled past one of its ends. The speed
  // must be strictly below the limit, so with a limit of 0 only the ends or stopScrollMaxWait
  // count.
  co_await SecondsOr(stopScrollMaxWait, [this] {
    const Vec2 speed = scrollRect->velocity;
    const Vec2 position = scrollRect->NormalizedPosition();
    const float along = IsHorizontal() ? position.x : position.y;
    return (IsHorizontal() ? std::abs(speed.x) < stopScrollVelocity : std::abs(speed.y) < stopScrollVerticalVelocity) ||
           along < 0 || along > 1;
  });
  scrollRect->StopMovement();
  if (children.empty()) co_return;
  // PresentChild comes before the loop because it also brings lastActiveIndex_ into range. The
  // first other item within minSnapDistance wins, even if a later one is nearer.
  auto target = static_cast<std::size_t>(PresentChild());
  for (std::size_t i = 0; i < children.size(); ++i) {
    if (static_cast<int>(i) == lastActiveIndex_ || !children[i]) continue;
    if (DistanceFromSnapTarget(*children[i]) < minSnapDistance) {
      target = i;
      break;
    }
  }
  SnapTo(children[target]);
}

void SnapScrollHelper::ScrollTo(Ref<Object> target, bool autoSnap, bool hasDelay, bool isFirstMap) {
  if (!autoSnap) {
    if (initialScrollDone) return;
    // Only this branch stops snapping_: with autoSnap the call can come from WaitAndSnap, the very
    // routine that snapping_ holds.
    snapping_.Stop();
    if (isFirstMap) {
      const Vec2 position = scrollRect->NormalizedPosition();
      scrollRect->SetNormalizedPosition(IsHorizontal() ? Vec2{0, position.y} : Vec2{position.x, 0});
    }
    initialScrollDone = true;
  }
  gliding_.Stop();
  aim_ = target;
  gliding_ = StartRoutine(Glide(std::move(target), autoSnap, hasDelay));
}

Routine SnapScrollHelper::GoToMap(int childIndex, bool canSnap) {
  co_await Seconds(0.01f);
  initialScrollDone = !canSnap;
  if (children.empty()) co_return;
  if (childIndex < 0 || childIndex >= static_cast<int>(children.size())) childIndex = 0;
  ScrollTo(children[static_cast<std::size_t>(childIndex)], false);
}

Vec2 SnapScrollHelper::PlaceFor(const Object& child) const {
  const Vec2 way = Middle(*snapToObject) - Middle(child);
  const Vec2 place = scrollRect->content->Position().Xy();
  return IsHorizontal() ? Vec2{place.x + way.x, place.y} : Vec2{place.x, place.y + way.y};
}

void SnapScrollHelper::MoveContentTo(Vec2 place) {
  // Moves the list only along its own direction, because the player may be scrolling the page around it in the other
  // direction.
  Object& content = *scrollRect->content;
  Vec3 position = content.Position();
  (IsHorizontal() ? position.x : position.y) = IsHorizontal() ? place.x : place.y;
  content.SetPosition(position);
}

std::optional<Vec2> SnapScrollHelper::Follow(Vec2 place) const {
  return gliding_.IsRunning() ? std::nullopt : std::optional(place);
}

Routine SnapScrollHelper::Glide(Ref<Object> target, bool autoSnap, bool hasDelay) {
  if (hasDelay) co_await Seconds(0.1f);
  const Vec2 from = scrollRect->content->Position().Xy();
  const Vec2 to = PlaceFor(*target);
  const Curve& curve = autoSnap ? snapCurve : initialSnapCurve;
  // A snap takes the same time over any distance, a third of a second at a multiplier of 3. Other
  // scrolls take longer the farther they go: 10 units at speed 2 take 5 seconds.
  const float seconds = autoSnap ? 1 / snapSpeedMultiplier : (to - from).Length() / initialSnapSpeed;
  if (seconds <= 0) co_return;
  for (float past = Time::DeltaTime(); past < seconds; past += Time::DeltaTime()) {
    MoveContentTo(Lerp(from, to, Clamp01(curve.Evaluate(past / seconds))));
    shiftedAt = Time::SinceStart();
    co_await NextFrame();
  }
  // Sets the exact end, since the loop stops short of it and the curve needn't end at 1.
  MoveContentTo(to);
}

}  // namespace veloria
