#pragma once

#include "engine/ui/ScrollRect.h"

namespace veloria {

// A scroll view for a list within pages, or for pages within a list. It needs no code of its own, since every scroll
// view hands on the drags that it can't follow.
class ScrollRectManager : public ScrollRect {};

}  // namespace veloria
