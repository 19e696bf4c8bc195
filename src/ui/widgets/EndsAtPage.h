#pragma once

#include "engine/draw/Group.h"

namespace veloria {

// Cuts off what lies outside of its object, but only in a window that shows more than the page. There, long rows would
// otherwise run on to the window's edge. The object must be a little narrower than the page, because masks that reach
// from one of its sides to the other let everything run on.
class EndsAtPage : public Mask {
 public:
  void Enclose(DrawOrder& order) override;
};

}  // namespace veloria
