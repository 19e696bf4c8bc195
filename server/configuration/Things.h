#pragma once

#include <string_view>

#include "base/Json.h"

namespace veloria::configuration {

// Throws Error when `name` is a reward or prize that is owned, such as an avatar, and neither the game nor a content
// pack has what `ids` tells: its number, or a range of them such as "4-7", whose last one is left out or not.
void ExpectThing(std::string_view name, const Json& ids);

}  // namespace veloria::configuration
