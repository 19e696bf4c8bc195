#pragma once

#include <string>

namespace veloria {

class Object;

// Lets the effect that a map or a kind of games names play over its picture: one out of a content pack, or one of
// assets/templates/effects. An empty id is none.
void AddMapEffect(const std::string& id, Object& picture);

}  // namespace veloria
