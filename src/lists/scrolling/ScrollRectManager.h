#pragma once

#include "engine/ui/ScrollRect.h"

namespace veloria {

// A list within pages, or pages within a list. This needs no code of its own, since every scroll view hands on the
// drags that it can't follow.
class ScrollRectManager : public ScrollRect {};

}  // namespace veloria
