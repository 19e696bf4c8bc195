#pragma once

#include <string>

#include "server/Core.h"

namespace veloria::server::players {

// Keeps what a player's record and exposed profile show to others.
void SaveProfile(Core& core, const std::string& player, const Json& record, const Json& exposed);

// A player's profile as `viewer` may see it, in the form in which the game reads it.
Json Profile(Core& core, const std::string& player, const std::string& viewer);

}  // namespace veloria::server::players
