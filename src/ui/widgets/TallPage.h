#pragma once

#include "engine/draw/Graphic.h"

namespace veloria {

// A page that reaches from the upper to the lower edge of a screen that is higher than the canvas: its head hangs at
// the top, what is docked below stands at the bottom, and what has margins gets the room between.
class TallPage : public Visual {
 public:
  void OnEnable() override { Update(); }
  void Update() override;
  void Enter(DrawOrder& order) override;
  static void Describe(Type& type) {}
};

}  // namespace veloria
