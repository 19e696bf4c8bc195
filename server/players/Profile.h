#pragma once

#include <string>

#include "server/core/Core.h"

namespace veloria::server::players {

// Saves the record that a player's device uploads, and `sent`, the public profile that the device has made from it.
// Returns the parts that other players may see, which can be passed on to `Profile`.
Json SaveProfile(Core& core, const std::string& player, const Json& record, const Json& sent);

// Describes a player's profile as `viewer` may see it, in the form that the game reads but without their clan. If the
// profile has just been saved, `uploaded` is the result of `SaveProfile`, which then needn't be read from the database
// again.
Json Profile(Core& core, const std::string& player, const std::string& viewer, Json uploaded = {});

// The parts of a player's look besides their name: picture, level, border and badge, in the form that the game reads.
Json ProfileCard(Core& core, const std::string& player);

}  // namespace veloria::server::players
