#pragma once

#include "engine/ui/ScrollRect.h"

namespace veloria {

// A scroll view that lies inside another one, or contains another one. It is the same as ScrollRect, because every
// scroll view already passes on drags that it can't follow itself.
class ScrollRectManager : public ScrollRect {};

}  // namespace veloria
