#pragma once

#include "engine/Component.h"
#include "engine/input/Pointer.h"
#include "engine/ui/Event.h"

namespace veloria {

// Raises an event when the player taps this object twice quickly.
class DoubleClickDetector : public Component, public TapHandler {
 public:
  float doubleClickTimeThreshold = 0.3f;  // the longest pause between two taps that count as a double tap, in seconds
  Event<> onDoubleClick;

  void OnTap(const PointerEvent& event) override;
  static void Describe(Type& type);

 private:
  double tappedAt_ = -1e9;
};

}  // namespace veloria
