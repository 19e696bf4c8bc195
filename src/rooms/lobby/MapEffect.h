#pragma once

#include <string>

namespace veloria {

class Object;

// Adds an animated effect, such as falling snow, to the picture of a map or game. `id` is the name of the effect, which
// is part of the game or of a downloaded content pack. If `id` is empty, nothing is added.
void AddMapEffect(const std::string& id, Object& picture);

}  // namespace veloria
