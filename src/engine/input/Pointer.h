#pragma once

#include <optional>

#include "engine/Object.h"

namespace veloria {

// What the pointer (the mouse, or the first finger) does to a component. Places are on the canvas.
struct PointerEvent {
  Vec2 position;
  Vec2 delta;  // since the last event; for the wheel its notches, y upward
  Vec2 pressPosition;
  bool isHandedOn = false;  // by something below that has no use for it
};

// Components take part by deriving from these beside Component. An event goes to the topmost graphic under the pointer
// and from there up to the first object that has a handler of its kind.
class PressHandler {
 public:
  virtual ~PressHandler() = default;
  virtual void OnPress(const PointerEvent& event) {}
  // Also when a drag begins elsewhere, or the pointer has left meanwhile.
  virtual void OnRelease(const PointerEvent& event) {}
};

// Pressed and released on the same object, without dragging another.
class TapHandler {
 public:
  virtual ~TapHandler() = default;
  virtual void OnTap(const PointerEvent& event) = 0;
};

// Whoever hears the beginning of a drag hears its steps and its end, wherever the pointer goes.
class DragHandler {
 public:
  virtual ~DragHandler() = default;
  // The part of a finger's way that would move anything. The rest is a slip, and doesn't end a tap.
  virtual Vec2 Followed(Vec2 way) const { return way; }
  // Pressed: a drag may follow.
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

// Holds keys that may come to lie elsewhere by themselves: a list whose rows come and go, a call that drops in. A tap
// that was on its way then was meant for what lay there before.
class ShiftingKeys {
 public:
  static constexpr double glance = 0.3;  // seconds; until then a finger comes down where it was sent before

  virtual ~ShiftingKeys() = default;
  // Where that lies now which lay here a glance ago; none when it is gone, and the tap with it.
  virtual std::optional<Vec2> Follow(Vec2 place) const { return std::nullopt; }
  double shiftedAt = -1e9;  // in Time::SinceStart
};

// Hands an event on: to every handler of a kind on all objects above this one, the nearest first.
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
