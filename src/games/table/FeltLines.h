#pragma once

#include "engine/draw/Graphic.h"

namespace veloria {

// The golden line on the felt with a row of dots inside it. On high screens the table is longer, and has more of them.
class FeltLines : public Graphic {
 public:
  void Draw(Painter& painter) override;
  static void Describe(Type& type) { Graphic::Describe(type); }
};

}  // namespace veloria
