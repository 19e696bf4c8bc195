#pragma once

#include "engine/draw/Graphic.h"

namespace veloria {

// An invisible area that takes touches within its object's rectangle.
class TouchArea : public Graphic {
 public:
  void Draw(Painter&) override {}
  static void Describe(Type&) {}
};

}  // namespace veloria
