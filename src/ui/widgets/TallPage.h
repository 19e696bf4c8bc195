#pragma once

#include "engine/draw/Graphic.h"

namespace veloria {

// A page that reaches from the upper to the lower edge of the screen when that is higher than the canvas: the page's
// head hangs at the top, parts that are docked below stand at the bottom, and parts with margins get the room between.
class TallPage : public Visual {
 public:
  void OnEnable() override { Update(); }
  void Update() override;
  void Enter(DrawOrder& order) override;
  static void Describe(Type& type) {}
};

}  // namespace veloria
