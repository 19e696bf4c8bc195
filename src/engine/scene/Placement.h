#pragma once

#include "engine/Object.h"
#include "engine/scene/Element.h"

namespace veloria::scene {

// Gives an object the position and size that its element's attributes name: `at`, `size`, `width`, `height`, `dock`,
// `margin`, `pivot`, `scale`, `turn`, `space` and `row`. The result tells whether the position has to be mirrored when
// the language changes. Throws Error with the line if something is wrong.
bool Place(Object& object, const Element& element, bool isLaidOut);

}  // namespace veloria::scene
