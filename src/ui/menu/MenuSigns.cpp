#include "ui/menu/MenuSigns.h"

#include <cmath>
#include <set>

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/Curve.h"
#include "engine/animation/DecorationPace.h"
#include "player/countdowns/TimeManager.h"
#include "player/economy/Economy.h"
#include "player/economy/ServerClock.h"

namespace veloria {

VELORIA_COMPONENT(MenuSigns)

namespace {

constexpr float edge = 20;  // the free space at both ends of the menu's row of tiles

// Returns the text for a closed tile, which tells when it opens again: the time if that is today, and otherwise
// "Tomorrow".
Words OpeningTime(DateTime opens) {
  constexpr std::string_view day = "yyyy-MM-dd";
  if (opens.Format(day) != ServerClock::Now().Format(day)) return {.fa = "فردا", .en = "Tomorrow"};
  const std::string hour = opens.Format("HH:mm");
  return {.fa = "ساعت " + hour, .en = "At " + hour};
}

// Calculates where the tiles of the menu's row stand. Up to four tiles share the width of the row; with more of them it
// can be scrolled.
std::vector<MenuSign::Span> Places(std::size_t count, float view) {
  constexpr std::size_t most = 4;
  const bool scrolls = count > most;
  const float gap = scrolls ? 10 : 16;
  const auto tiles = static_cast<float>(count);
  const float width = scrolls ? 152 : std::min(332.0f, (view - 2 * edge - gap * (tiles - 1)) / tiles);
  float from = scrolls ? edge : (view - tiles * (width + gap) + gap) / 2;
  std::vector<MenuSign::Span> places;
  for (std::size_t i = 0; i < count; ++i, from += width + gap) places.push_back({from, width});
  return places;
}

}  // namespace

void MenuSigns::Describe(Type& type) {
  ScrollRect::Describe(type);
  VELORIA_FIELDS(MenuSigns, ways_);
}

void MenuSigns::Awake() {
  for (MenuSign* sign : content->AllBelow<MenuSign>()) signs_.emplace_back(sign);
  width_ = GetObject().Size().x;
}

MenuSign& MenuSigns::Find(const std::string& name) const { return content->Get(name).Get<MenuSign>(); }

void MenuSigns::OnEnable() {
  // The player may have reached a new level since the menu was hidden.
  Arrange();
  if (!std::exchange(wasShown_, true)) gliding_ = StartRoutine(ShowAll());
  StartRoutine(PointOutReady());
  if (isAwaited_) StartRoutine(AwaitTiles());
}

void MenuSigns::OnDisable() {
  away_ = 0;
  ScrollRect::OnDisable();
}

void MenuSigns::Show(const std::string& name, const SignState& state, std::function<Words()> clock) {
  MenuSign& sign = Find(name);
  sign.isWanted = true;
  sign.state = state;
  sign.clock = std::move(clock);
  sign.Follow();
  Arrange();
}

void MenuSigns::Close(const std::string& name, DateTime opens, std::function<void()> open) {
  Show(name, {.look = SignState::Look::Closed}, [opens] { return OpeningTime(opens); });
  const int left = static_cast<int>(std::ceil(opens.SecondsSince(ServerClock::Now())));
  TimeManager::instance->RemoveTimer(name);
  TimeManager::instance->AddTimer(
      {.timerName = name, .timerDuration = std::max(left, 1), .onComplete = std::move(open)});
}

void MenuSigns::Hide(const std::string& name) {
  Find(name).isWanted = false;
  Arrange();
}

void MenuSigns::ShowPrize(const std::string& name, const Picture& prize) { Find(name).ShowPrize(prize); }

void MenuSigns::Arrange() {
  std::set<std::string> taken;
  std::vector<MenuSign*> shown;
  for (const Ref<MenuSign>& sign : signs_) {
    if (sign->isWanted && Economy::Level() >= sign->level &&
        (sign->place.empty() || taken.insert(sign->place).second)) {
      shown.push_back(sign.Get());
    }
  }
  std::ranges::stable_partition(shown, [](const MenuSign* sign) { return sign->state.look == SignState::Look::Ready; });
  if (shown == shown_) return;
  std::vector<Object*> tiles;
  for (MenuSign* sign : shown_) tiles.push_back(&sign->GetObject());
  OnMoving(tiles);
  for (const Ref<MenuSign>& sign : signs_) {
    if (std::ranges::find(shown, sign.Get()) == shown.end()) sign->GetObject().SetActive(false);
  }
  const std::vector<MenuSign::Span> places = Places(shown.size(), width_);
  for (std::size_t i = 0; i < shown.size(); ++i) {
    shown[i]->Head(places[i]);
    shown[i]->GetObject().SetActive(true);
  }
  const float length = places.empty() ? 0 : places.back().from + places.back().width + edge;
  content->SetSize({std::max(length, width_), content->Size().y});
  shown_ = std::move(shown);
  waysFrom_ = waysAt_;
  gone_ = 0;
}

void MenuSigns::Go() {
  constexpr float seconds = 0.26f;
  constexpr float room = 214;  // how much taller the buttons above the row of tiles become while the row is empty
  gone_ = std::min(gone_ + Time::UnscaledDeltaTime() / seconds, 1.0f);
  const float part = Curve(Curve::Ease::Out).Evaluate(gone_);
  for (MenuSign* sign : shown_) sign->Go(part);
  const float lower = Lerp(waysFrom_, shown_.empty() && !isAwaited_ ? room : 0, part);
  ways_->SetSizeDelta(ways_->SizeDelta() + Vec2{0, lower - waysAt_});
  waysAt_ = lower;
}

void MenuSigns::LateUpdate() {
  sinceAsked_ += Time::UnscaledDeltaTime();
  if (sinceAsked_ >= 1) {
    sinceAsked_ -= std::floor(sinceAsked_);
    for (MenuSign* sign : shown_) sign->Follow();
  }
  Go();
  // Shows the whole row of tiles if the window is wide enough. Otherwise a part of it is visible, and can be scrolled.
  const float length = content->Size().x;
  GetObject().SetSize({World::Get().view.x < length ? width_ : length, GetObject().Size().y});
  if (!isMoved_) Place();
  ScrollRect::LateUpdate();
}

// Tiles come and go with the answers of the servers, and each changes the length of the row. So the row is put to its
// place in each frame.
void MenuSigns::Place() {
  constexpr float least = 0.1f;  // what rounding adds isn't seen, but would keep the game drawing
  const float away = std::min(away_, Range().x);
  if (std::abs(away - Away()) < least) return;
  const float part = away / Range().x;
  SetHorizontalNormalizedPosition(IsRightToLeft() ? 1 - part : part);
}

// The first tiles come with answers of the servers. Keeps the row's room free for a moment, because the buttons above
// would otherwise become taller and at once shrink again, while the player is looking at them.
Routine MenuSigns::AwaitTiles() {
  constexpr float patience = 0.2f;
  co_await Seconds(patience);
  isAwaited_ = false;
  if (!shown_.empty()) co_return;
  waysFrom_ = waysAt_;
  gone_ = 0;
}

// After the start, scrolls the row of tiles from its end to its beginning, so that the player sees every tile once. The
// row goes to its end only while its first tiles appear: if it becomes too long for the window later, it doesn't leap
// there.
Routine MenuSigns::ShowAll() {
  constexpr float appear = 0.15f, seconds = 0.9f;
  for (float past = 0; past < appear; past += Time::UnscaledDeltaTime()) {
    away_ = Range().x;
    co_await NextFrame();
  }
  co_await Glide(0, seconds);
}

Routine MenuSigns::Glide(float goal, float seconds) {
  const float from = away_;
  for (float past = 0; past < seconds; past += Time::UnscaledDeltaTime()) {
    away_ = Lerp(from, goal, Curve(Curve::Ease::Out).Evaluate(past / seconds));
    co_await NextFrame();
  }
  away_ = goal;
}

// Lets the tiles at which something is ready hop, one after another.
Routine MenuSigns::PointOutReady() {
  constexpr float pause = 3.5f;
  for (std::size_t next = 0;; ++next) {
    co_await Seconds(pause);
    if (DecorationPace::IsAtRest()) continue;
    const auto ready =
        std::ranges::count_if(shown_, [](MenuSign* sign) { return sign->state.look == SignState::Look::Ready; });
    // Tiles with something ready stand first.
    if (ready > 0) shown_[next % static_cast<std::size_t>(ready)]->Hop();
  }
}

Object& MenuSigns::Reveal(const std::string& name) {
  Object& sign = content->Get(name);
  const Rect view = GetObject().WorldRect(), own = sign.WorldRect();
  const float before = view.x - own.x, behind = own.x + own.width - view.x - view.width;
  const float missing = std::max(before, behind);
  if (IsShown() && missing > 0) {
    const bool isFurther = (before > behind) == IsRightToLeft();
    gliding_.Stop();
    gliding_ = StartRoutine(VisitTile(isFurther ? missing + edge : -missing - edge));
  }
  return sign;
}

// Scrolls so far that a tile is in view, and back when what flies there has arrived.
Routine MenuSigns::VisitTile(float way) {
  constexpr float seconds = 0.3f, stays = 2.5f;
  const float from = std::exchange(isMoved_, false) ? Away() : away_;
  away_ = from;
  co_await Glide(std::clamp(from + way, 0.0f, Range().x), seconds);
  co_await Seconds(stays);
  co_await Glide(from, seconds);
}

float MenuSigns::Away() const {
  const float part = NormalizedPosition().x;
  return Range().x * (IsRightToLeft() ? 1 - part : part);
}

// A touch stops the row, so that no tile moves away from the finger. If the player hasn't dragged the row, it goes on
// to its beginning a moment later.
void MenuSigns::OnPotentialDrag(const PointerEvent& event) {
  gliding_.Stop();
  gliding_ = StartRoutine([this]() -> Routine {
    constexpr float pause = 1, seconds = 0.4f;
    co_await Seconds(pause);
    co_await Glide(0, seconds);
  });
  ScrollRect::OnPotentialDrag(event);
}

void MenuSigns::OnBeginDrag(const PointerEvent& event) {
  ScrollRect::OnBeginDrag(event);
  if (!IsDragged()) return;
  gliding_.Stop();
  isMoved_ = true;
}

void MenuSigns::Turn(float notches) {
  gliding_.Stop();
  isMoved_ = true;
  ScrollRect::Turn(notches);
}

}  // namespace veloria
