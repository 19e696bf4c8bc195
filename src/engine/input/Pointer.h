#pragma once

#include <optional>

#include "engine/Object.h"

namespace veloria {

// What the pointer (the mouse, or the first finger) does to a component. Positions are on the canvas.
struct PointerEvent {
  Vec2 position;
  // How far the pointer has moved since the last event; for the mouse wheel, by how many notches it was turned.
  Vec2 delta;
  Vec2 pressPosition;
  bool isHandedOn = false;  // whether another component got this event first, and has passed it on
};

// Receives presses of the pointer. Components that react to input also derive from handler classes such as this one. An
// event goes to the topmost graphic under the pointer. If that has no handler for this kind of event, the event goes to
// the nearest parent that has one.
class PressHandler {
 public:
  virtual ~PressHandler() = default;
  virtual void OnPress(const PointerEvent& event) {}
  // Called when the pointer is released. Also called when a drag of another object begins, or when the pointer has left
  // the object.
  virtual void OnRelease(const PointerEvent& event) {}
};

// Receives taps: the pointer was pressed and released on the same object, and no other object was dragged in between.
class TapHandler {
 public:
  virtual ~TapHandler() = default;
  virtual void OnTap(const PointerEvent& event) = 0;
};

// Receives drags. The handler that gets the beginning of a drag also gets its steps and its end, wherever the pointer
// goes.
class DragHandler {
 public:
  virtual ~DragHandler() = default;
  // Returns the part of a finger's movement that this component would follow: for a vertical list, only the way up or
  // down. The rest of the movement is a slip, which doesn't end a tap.
  virtual Vec2 Followed(Vec2 way) const { return way; }
  // Called when the pointer is pressed, because a drag may follow the press.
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

// A component whose buttons may move by themselves, such as a list whose rows are added and removed, or a notice that
// drops in. If the buttons move while a finger is coming down, the tap was meant for the button that lay there before.
class ShiftingKeys {
 public:
  // For this many seconds after buttons have moved, taps are still meant for the buttons' old positions.
  static constexpr double glance = 0.3;

  virtual ~ShiftingKeys() = default;
  // Finds the present position of the button that lay at this point a moment ago. Gives nothing if the button is gone;
  // the tap then has no effect.
  virtual std::optional<Vec2> Follow(Vec2 place) const { return std::nullopt; }
  double shiftedAt = -1e9;  // when this component's buttons last moved, in seconds since the start of the game
};

// Passes an input event on to every handler of this type on all parents of this object, the nearest first.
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
