#pragma once

#include "engine/draw/Graphic.h"

namespace veloria {

// Takes touches within its object's rectangle without being seen.
class TouchArea : public Graphic {
 public:
  void Draw(Painter&) override {}
  static void Describe(Type&) {}
};

}  // namespace veloria
