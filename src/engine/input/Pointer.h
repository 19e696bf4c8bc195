#pragma once

#include <optional>

#include "engine/Object.h"

namespace veloria {

// What the pointer (the mouse, or the first finger) does to a component. Places are on the canvas.
struct PointerEvent {
  Vec2 position;
  Vec2 delta;  // how far the pointer has moved since the last event, or the notches of the wheel, y upward
  Vec2 pressPosition;
  bool isHandedOn = false;  // whether a component below had no use for the event and has passed it on
};

// Components get events by deriving from these classes beside Component. An event goes to the topmost graphic under the
// pointer, and from there up to the first object that has a handler of its kind.
class PressHandler {
 public:
  virtual ~PressHandler() = default;
  virtual void OnPress(const PointerEvent& event) {}
  // Called when the pointer is released. Also called when a drag of something else begins, or when the pointer has
  // left.
  virtual void OnRelease(const PointerEvent& event) {}
};

// Gets taps: the pointer was pressed and released on the same object, without dragging another.
class TapHandler {
 public:
  virtual ~TapHandler() = default;
  virtual void OnTap(const PointerEvent& event) = 0;
};

// Gets drags. The handler that gets the beginning of a drag also gets its steps and its end, wherever the pointer goes.
class DragHandler {
 public:
  virtual ~DragHandler() = default;
  // Gives the part of a finger's way that would move this component. The rest of the way is a slip, which doesn't end a
  // tap.
  virtual Vec2 Followed(Vec2 way) const { return way; }
  // Called when the pointer is pressed, because a drag may follow.
  virtual void OnPotentialDrag(const PointerEvent& event) {}
  virtual void OnBeginDrag(const PointerEvent& event) {}
  virtual void OnDrag(const PointerEvent& event) {}
  virtual void OnEndDrag(const PointerEvent& event) {}
};

class WheelHandler {
 public:
  virtual ~WheelHandler() = default;
  virtual void OnWheel(const PointerEvent& event) = 0;
};

// A component whose buttons may move by themselves, such as a list whose rows come and go, or a notice that drops in. A
// tap that was on its way when they moved was meant for what lay there before.
class ShiftingKeys {
 public:
  // For so many seconds after a move, fingers still come down where the buttons were before.
  static constexpr double glance = 0.3;

  virtual ~ShiftingKeys() = default;
  // Finds the present place of the thing that lay at this place a moment ago. Gives nothing if the thing is gone; the
  // tap then has no effect.
  virtual std::optional<Vec2> Follow(Vec2 place) const { return std::nullopt; }
  double shiftedAt = -1e9;  // when the buttons last moved, in Time::SinceStart
};

// Passes an event on to every handler of this kind on all objects above this one, the nearest first.
template <typename Handler, typename Function>
void ForEachAbove(const Object& object, Function&& tell) {
  std::vector<Ref<Handler>> handlers;
  for (const Object* above = object.Parent(); above; above = above->Parent()) {
    for (const auto& component : above->Components()) {
      if (auto* handler = dynamic_cast<Handler*>(component.get())) handlers.push_back(handler);
    }
  }
  for (const Ref<Handler>& handler : handlers) {
    if (handler) tell(*handler);
  }
}

}  // namespace veloria
