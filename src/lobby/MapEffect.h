#pragma once

#include <string>

namespace veloria {

class Object;

// Plays an effect above a picture. Maps and kinds of games name such effects. They come from a content pack, or from
// assets/templates/effects. An empty id stands for no effect.
void AddMapEffect(const std::string& id, Object& picture);

}  // namespace veloria
