#include "engine/input/Input.h"

#include "base/Log.h"
#include "engine/World.h"
#include "engine/animation/DecorationPace.h"
#include "engine/draw/Window.h"
#include "engine/space/SpaceView.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollRect.h"

namespace veloria {

namespace {

Input* currentInput = nullptr;
constexpr float dragThreshold = 20;  // how far the pointer must move to begin a drag; about two millimetres on a phone
constexpr float smallestTouchArea = 88;
// How far a finger may slip during a tap, unless a list or slider moves with the finger.
constexpr float longestSlip = smallestTouchArea / 2;
// Two taps hit the same spot if they are closer together than this distance. Even in a hand with many cards the next
// card is further away.
constexpr float sameSpot = 30;

// When a window opens, players may go on tapping for a moment before they notice it. These taps form a series if each
// pause between them is shorter than `seriesPause`, and all of them together take less than `longestSeries`.
constexpr double seriesPause = 0.6;
constexpr double longestSeries = 1.3;
constexpr double doubleTap = 0.2;  // the longest pause between the two taps of a double tap, in seconds
// The longest time between two presses of the back key that count as one, in seconds.
constexpr double doublePress = 0.25;

// Finds the nearest component that handles this type of input, on the object itself or on its parents.
template <typename Handler>
Handler* HandlerFrom(Object* object) {
  for (; object; object = object->Parent()) {
    for (const auto& component : object->Components()) {
      if (!component->IsActiveAndEnabled()) continue;
      if (auto* handler = dynamic_cast<Handler*>(component.get())) return handler;
    }
  }
  return nullptr;
}

// Calls an input handler if it still exists. Errors that it throws are logged.
template <typename Handler, typename Function>
void Tell(const Ref<Handler>& handler, Function&& tell) {
  if (handler) log::Guard("Input", [&] { tell(*handler); });
}

bool IsBelow(const Object* object, const Object* above) {
  while (object && object != above) object = object->Parent();
  return object;
}

// If this object lies in a list that scrolls too fast for anybody to aim at it, returns that list; otherwise null.
ScrollRect* GlidingView(const Object* object) {
  // The scrolling speed up to which players can still read a list and aim at its entries, in units per second.
  constexpr float readable = 70;
  for (; object; object = object->Parent()) {
    ScrollRect* const view = object->Find<ScrollRect>();
    if (view && view->velocity.Length() > readable) return view;
  }
  return nullptr;
}

Rect PlaceOf(TypingHandler& field) { return dynamic_cast<Component&>(field).GetObject().WorldRect(); }

}  // namespace

Input::Input(World& world) {
  currentInput = this;
  world.On(World::Phase::Input, [this] { Step(); });
  // The field moves when it grows, and when a phone's keyboard makes the page smaller.
  world.On(World::Phase::Draw, [this] {
    if (focus_ && startTyping) startTyping(PlaceOf(*focus_));
  });
}

Input::~Input() {
  SetFocus(nullptr);
  currentInput = nullptr;
}

Input& Input::Get() {
  if (!currentInput) throw Error("there is no input yet");
  return *currentInput;
}

void Input::Connect(Window& window) {
  window.listener = [this](const RawInput& input) { Add(input); };
  startTyping = [&window](const Rect& place) { window.StartTyping(place); };
  stopTyping = [&window] { window.StopTyping(); };
  pointed = [&window](bool isText, bool isKey) {
    window.ShowPointer(isText ? Window::Pointer::Text : isKey ? Window::Pointer::Hand : Window::Pointer::Arrow);
  };
}

void Input::Step() {
  wasPressed_ = false;
  isBack_ = false;
  pressedKeys_.clear();
  for (Touch& touch : touches_) touch.delta = {};
  for (const RawInput& input : std::exchange(heard_, {})) Handle(input);
  if (std::exchange(hasMoved_, false)) Point();
}

void Input::Handle(const RawInput& input) {
  DecorationPace::Wake();
  using Kind = RawInput::Kind;
  switch (input.kind) {
    case Kind::PointerDown:
      position_ = input.position;
      Press();
      break;
    case Kind::PointerMove:
      hasMoved_ = true;
      Move(input.position);
      break;
    case Kind::PointerUp:
      Move(input.position);
      Release();
      break;
    case Kind::PointerLost:
      tapped_ = {};
      Release();
      break;
    case Kind::Wheel:
      lastRelease_ = -1;  // a turn of the wheel ends a series of taps, because the player has looked for something else
      Turn(input.delta, ObjectAt(position_));
      break;
    case Kind::KeyDown:
      lastRelease_ = -1;  // a key press ends a series of taps, because the player's hand has moved to the keyboard
      isByFinger_ = false;
      if (!focus_) TurnByKey(input.text);
      if (heldKeys_.insert(input.text).second) PressKey(input.text);
      Tell(focus_, [&](TypingHandler& handler) { handler.OnKey(input.text); });
      break;
    case Kind::KeyUp:
      heldKeys_.erase(input.text);
      break;
    case Kind::Text:
      Tell(focus_, [&](TypingHandler& handler) { handler.OnText(input.text); });
      break;
    case Kind::Composition:
      Tell(focus_, [&](TypingHandler& handler) { handler.OnComposition(input.text); });
      break;
    case Kind::TouchDown:
    case Kind::TouchMove:
    case Kind::TouchUp:
      HandleTouch(input);
      break;
  }
}

void Input::PressKey(const std::string& name) {
  pressedKeys_.insert(name);
  if (name != "Escape" || IsBackAtRest()) return;
  isBack_ = true;
  backAt_ = Time::SinceStart();
}

bool Input::IsBackAtRest() const {
  return Time::SinceStart() - backAt_ < (backLeadsAway ? longestSeries : doublePress);
}

void Input::Press() {
  isHeld_ = wasPressed_ = true;
  isByFinger_ = !touches_.empty();
  isDragging_ = false;
  Object* object = ObjectAt(position_);
  dragged_ = HandlerFrom<DragHandler>(object);
  DragHandler* const gliding = GlidingView(object);
  object = FindIntended(object);
  const bool isLeftOver = gliding || IsLeftOver(object, position_);
  if (isLeftOver) {
    object = nullptr;
    // This press has no effect on buttons. The player can still swipe a list with it, but a control that moves as soon
    // as it is pressed, such as a slider, doesn't react.
    if (dynamic_cast<PressHandler*>(dragged_.Get())) dragged_ = Ref<DragHandler>(gliding);
  }
  pressPosition_ = position_;
  pressedAt_ = Time::SinceStart();
  pressed_ = HandlerFrom<PressHandler>(object);
  tapped_ = HandlerFrom<TapHandler>(object);
  if (!isLeftOver && focus_ && HandlerFrom<TypingHandler>(object) != focus_.Get()) SetFocus(nullptr);
  Tell(dragged_, [&](DragHandler& handler) { handler.OnPotentialDrag(Event()); });
  Tell(pressed_, [&](PressHandler& handler) { handler.OnPress(Event()); });
}

void Input::Move(Vec2 position) {
  const Vec2 step = position - position_;
  position_ = position;
  if (!isHeld_ || !dragged_) return;
  if (!isDragging_) {
    const Vec2 way = position - pressPosition_;
    // A slider already moves when it is pressed, so it follows the finger at once.
    const bool isPressed = dynamic_cast<Component*>(pressed_.Get()) == dynamic_cast<Component*>(dragged_.Get());
    const bool isSlip = dragged_->Followed(way).Length() < dragThreshold && way.Length() < longestSlip;
    if (isSlip && !isPressed) return;
    isDragging_ = true;
    // When a list begins to move, the objects on it are no longer pressed. An object that is itself dragged stays
    // pressed.
    if (!isPressed) {
      Tell(std::exchange(pressed_, {}), [&](PressHandler& handler) { handler.OnRelease(Event()); });
      tapped_ = {};
    }
    Tell(dragged_, [&](DragHandler& handler) { handler.OnBeginDrag(Event(way)); });
  }
  Tell(dragged_, [&](DragHandler& handler) { handler.OnDrag(Event(step)); });
}

void Input::Release() {
  if (!std::exchange(isHeld_, false)) return;
  lastRelease_ = Time::SinceStart();
  lastPressed_ = pressed_;
  Tell(std::exchange(pressed_, {}), [&](PressHandler& handler) { handler.OnRelease(Event()); });
  const Ref<TapHandler> tapped = std::exchange(tapped_, {});
  // A pressed button sinks a little, so it may no longer lie under a finger that hasn't moved. That still counts as a
  // tap.
  const bool isStill = (position_ - pressPosition_).Length() < dragThreshold;
  const auto* key = dynamic_cast<Component*>(tapped.Get());
  if (key && key->IsActiveAndEnabled() && !ShiftedSince(pressedAt_, &key->GetObject()) &&
      (isStill || HandlerFrom<TapHandler>(ObjectAt(position_)) == tapped.Get())) {
    lastTapped_ = tapped;
    lastView_ = dragged_;
    lastTap_ = Time::SinceStart();
    isNew_ = false;
    Tell(tapped, [&](TapHandler& handler) { handler.OnTap(Event()); });
  }
  const Ref<DragHandler> dragged = std::exchange(dragged_, {});
  if (std::exchange(isDragging_, false)) Tell(dragged, [&](DragHandler& handler) { handler.OnEndDrag(Event()); });
}

void Input::Turn(Vec2 notches, Object* at) {
  Tell(Ref<WheelHandler>(HandlerFrom<WheelHandler>(at)),
       [&](WheelHandler& handler) { handler.OnWheel(Event(notches)); });
}

void Input::TurnByKey(const std::string& name) {
  constexpr float page = 8;  // a Page key scrolls as far as this many notches of the mouse wheel
  const std::pair<const char*, Vec2> ways[] = {{"Up", {0, 1}},    {"Down", {0, -1}},     {"Left", {-1, 0}},
                                               {"Right", {1, 0}}, {"PageUp", {0, page}}, {"PageDown", {0, -page}}};
  const auto way = std::ranges::find(ways, name, &std::pair<const char*, Vec2>::first);
  if (way == std::end(ways)) return;
  // If the mouse pointer doesn't rest on a list, the keys scroll the list in the middle of the canvas.
  Object* const pointed = ObjectAt(position_);
  Turn(way->second, HandlerFrom<WheelHandler>(pointed) ? pointed : ObjectAt({}));
}

void Input::Point() {
  if (!pointed || isHeld_ || !touches_.empty()) return;
  Object* const object = ObjectAt(position_);
  const TapHandler* const key = HandlerFrom<TapHandler>(object);
  const auto* button = dynamic_cast<const Button*>(key);
  bool isKey = button ? button->interactable : key != nullptr;
  if (const auto* space = dynamic_cast<const SpaceView*>(key)) {
    // In a three-dimensional space only some objects can be tapped, such as a piece that may move.
    isKey = space->At(position_) != nullptr;
  } else if (!key) {
    // In a city the mouse pointer becomes a hand over souvenirs, but not over the ground. The ground differs from
    // souvenirs in that it also reacts to the mouse wheel.
    const PressHandler* const pressed = HandlerFrom<PressHandler>(object);
    isKey = pressed && !dynamic_cast<const WheelHandler*>(pressed);
  }
  pointed(dynamic_cast<const TypingHandler*>(key), isKey);
}

void Input::HandleTouch(const RawInput& input) {
  const auto known =
      std::find_if(touches_.begin(), touches_.end(), [&](const Touch& touch) { return touch.id == input.id; });
  if (input.kind == RawInput::Kind::TouchDown) {
    if (known == touches_.end()) touches_.push_back({input.id, input.position, {}});
  } else if (known == touches_.end()) {
    return;
  } else if (input.kind == RawInput::Kind::TouchUp) {
    touches_.erase(known);
  } else {
    known->delta += input.position - known->position;
    known->position = input.position;
  }
}

Object* Input::ObjectAt(Vec2 point) {
  order_.Collect(World::Get());
  Object* nearButton = nullptr;
  for (auto entry = order_.entries.rbegin(); entry != order_.entries.rend(); ++entry) {
    if (!entry->takesTouches) continue;
    Object* object = &entry->graphic->GetObject();
    if (order_.Contains(*entry, point)) {
      const auto* handler = dynamic_cast<Component*>(HandlerFrom<TapHandler>(object));
      const bool isOwn = handler && !IsBelow(nearButton, &handler->GetObject());
      return nearButton && !isOwn ? nearButton : object;
    }
    if (!nearButton && object->Find<TapHandler>() && order_.Contains(*entry, point, smallestTouchArea)) {
      nearButton = object;
    }
  }
  return nearButton;
}

bool Input::CanBeTapped(const Object& object) { return IsBelow(ObjectAt(object.WorldRect().Center()), &object); }

bool Input::IsLeftOver(Object* object, Vec2 place) const {
  const double now = Time::SinceStart();
  if (now - surprisedAt_ < ShiftingKeys::glance) return true;
  const bool hasTurned = turnedAt_ >= lastTap_;
  const bool goesOn = (place - pressPosition_).Length() < (hasTurned ? longestSlip : sameSpot) &&
                      now - lastRelease_ < seriesPause && now - std::max(turnedAt_, lastTap_) < longestSeries;
  const TapHandler* const last = lastTapped_.Get();
  const TapHandler* const key = HandlerFrom<TapHandler>(object);
  if (!goesOn || (last && key == last && !hasTurned)) return false;
  // Quick taps are ignored if they hit another button than the first one did. That doesn't apply to large scenes, such
  // as the ground of a city, because they are dragged and not tapped.
  if (!key && !hasTurned && lastPressed_ && HandlerFrom<PressHandler>(object) == lastPressed_.Get()) return false;
  // A button that has appeared on top of the last one, such as the pause button on a film, is what the player sees
  // there and means by the next tap. Windows, which ask something new, are excluded.
  const auto* below = dynamic_cast<const Component*>(last);
  const bool isCovered = below && below->IsActiveAndEnabled() && below->GetObject().WorldRect().Contains(place);
  if (isCovered && !hasTurned) return now - lastTap_ < doubleTap;
  // Quick taps at one spot may hit different buttons on purpose: the back buttons of several pages, or the rows of a
  // list that moves up after each tap. In all other cases the player hasn't noticed that there is another button now,
  // and the tap is ignored.
  const auto leadsBack = [](const TapHandler* handler) {
    const auto* button = dynamic_cast<const Button*>(handler);
    return button && button->leadsBack;
  };
  if (leadsBack(last) && leadsBack(key) && !isNew_) return now - lastTap_ < doubleTap;
  const DragHandler* const view = lastView_.Get();
  return !(view && HandlerFrom<DragHandler>(object) == view && ShiftedSince(lastTap_, object));
}

bool Input::IsLeftOver(Vec2 place) { return IsLeftOver(ObjectAt(place), place); }

void Input::ExpectNewTap() {
  turnedAt_ = Time::SinceStart();
  isNew_ = true;
  tapped_ = {};
}

void Input::ForgetWindow() {
  turnedAt_ = backAt_ = Time::SinceStart();
  const bool isPlayersDoing = lastTap_ == turnedAt_ || !pressedKeys_.empty();
  if (!isPlayersDoing) surprisedAt_ = turnedAt_;
}

const ShiftingKeys* Input::ShiftedSince(double moment, const Object* object) const {
  const auto* last = dynamic_cast<Component*>(lastTapped_.Get());
  for (; object; object = object->Parent()) {
    for (const auto& component : object->Components()) {
      const auto* holder = dynamic_cast<const ShiftingKeys*>(component.get());
      if (!holder || holder->shiftedAt < moment) continue;
      // If the buttons have moved because of the player's own last tap, for example on a tab, the player knows that.
      // The next tap is then meant for the buttons' new positions.
      const bool isPlayersDoing = holder->shiftedAt == lastTap_ && last && !IsBelow(&last->GetObject(), object);
      if (!isPlayersDoing) return holder;
    }
  }
  return nullptr;
}

bool Input::HasJustShifted(const Object& key) const {
  return ShiftedSince(Time::SinceStart() - ShiftingKeys::glance, &key) || GlidingView(&key);
}

Object* Input::FindIntended(Object* object) {
  const ShiftingKeys* const holder = ShiftedSince(Time::SinceStart() - ShiftingKeys::glance, object);
  if (!holder) return object;
  const std::optional<Vec2> place = holder->Follow(position_);
  Object* const found = place ? ObjectAt(*place) : nullptr;
  // If the intended object has moved out of sight, something else lies at the position that was found, and the tap has
  // no effect.
  return IsBelow(found, &dynamic_cast<const Component&>(*holder).GetObject()) ? found : nullptr;
}

void Input::SetFocus(TypingHandler* handler) {
  if (focus_.Get() == handler) return;
  const Ref<TypingHandler> old = std::exchange(focus_, Ref<TypingHandler>(handler));
  Tell(old, [](TypingHandler& left) { left.OnFocus(false); });
  if (!focus_ && stopTyping) stopTyping();
  if (!focus_) return;
  if (startTyping) startTyping(PlaceOf(*handler));
  Tell(focus_, [](TypingHandler& entered) { entered.OnFocus(true); });
}

}  // namespace veloria
