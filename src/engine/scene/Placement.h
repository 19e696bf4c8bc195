#pragma once

#include "engine/Object.h"
#include "engine/scene/Element.h"

namespace veloria::scene {

// Puts an object where its element says: `at`, `size`, `width`, `height`, `dock`, `margin`, `pivot`, `scale`, `turn`,
// `space`, `row`. Tells whether the place would look different from the other side. Throws Error with the line.
bool Place(Object& object, const Element& element, bool isLaidOut);

}  // namespace veloria::scene
