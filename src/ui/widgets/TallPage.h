#pragma once

#include "engine/draw/Graphic.h"

namespace veloria {

// A page that fills the whole height of the screen, even if the screen is higher than the area for which pages are
// designed. The page's head stays at the top, parts that are docked below stay at the bottom, and parts with margins
// share the height between them.
class TallPage : public Visual {
 public:
  void OnEnable() override { Update(); }
  void Update() override;
  void Enter(DrawOrder& order) override;
};

}  // namespace veloria
