#pragma once

#include <functional>

namespace veloria {

// Called before a new scene takes the place of all others, while whoever is in them is still there: late answers to
// them are given up here.
inline std::function<void()> sceneEnds;

}  // namespace veloria
