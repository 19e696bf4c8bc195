#pragma once

#include "engine/ui/ScrollRect.h"

namespace veloria {

// The scroll view of a snapping list: when the player lets go of the list, one of its items glides to a fixed point.
class ScrollBarHelper : public ScrollRect {};

}  // namespace veloria
