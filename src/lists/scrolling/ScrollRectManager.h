#pragma once

#include "engine/ui/ScrollRect.h"

namespace veloria {

// A list within pages, or pages within a list. Every scroll view hands on the drags that it can't follow.
class ScrollRectManager : public ScrollRect {};

}  // namespace veloria
