#pragma once

#include <functional>

namespace veloria {

// Called before a new scene replaces all others, while the components of the old scenes still exist. Cancels the
// requests that these components have sent.
inline std::function<void()> sceneEnds;

}  // namespace veloria
