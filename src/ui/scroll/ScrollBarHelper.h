#pragma once

#include "engine/ui/ScrollRect.h"

namespace veloria {

// The view of a snapping list.
class ScrollBarHelper : public ScrollRect {};

}  // namespace veloria
