#pragma once

#include "engine/Object.h"
#include "engine/scene/Element.h"

namespace veloria::scene {

// Puts an object where its element's attributes say: `at`, `size`, `width`, `height`, `dock`, `margin`, `pivot`,
// `scale`, `turn`, `space` and `row`. Tells whether the place has to be mirrored when the language changes. Throws
// Error with the line if something is wrong.
bool Place(Object& object, const Element& element, bool isLaidOut);

}  // namespace veloria::scene
