#pragma once

#include "engine/draw/Graphic.h"

namespace veloria {

// The golden line along the edge of the table's felt, with a row of dots inside it. On tall screens the table is
// longer, and has more dots.
class FeltLines : public Graphic {
 public:
  void Draw(Painter& painter) override;
};

}  // namespace veloria
