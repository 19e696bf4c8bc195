#pragma once

#include <string>

#include "server/Core.h"

namespace veloria::server::players {

// A player's profile as `viewer` may see it, in the form in which the game reads it.
Json Profile(Core& core, const std::string& player, const std::string& viewer);

}  // namespace veloria::server::players
