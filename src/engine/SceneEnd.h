#pragma once

#include <functional>

namespace veloria {

// Called before a new scene replaces all others, while their components still exist. Requests that these components
// have sent are given up here.
inline std::function<void()> sceneEnds;

}  // namespace veloria
