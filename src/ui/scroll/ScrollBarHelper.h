#pragma once

#include "engine/ui/ScrollRect.h"

namespace veloria {

// The scroll view of a snapping list, whose items come to rest at a certain point.
class ScrollBarHelper : public ScrollRect {};

}  // namespace veloria
