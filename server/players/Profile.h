#pragma once

#include <string>

#include "server/Core.h"

namespace veloria::server::players {

// Saves the record that a player's device uploads, and the parts of it that others may see, with `sent`, the public
// profile that the device has made. Returns these parts for `Profile`.
Json SaveProfile(Core& core, const std::string& player, const Json& record, const Json& sent);

// A player's profile as `viewer` may see it, in the form that the game reads. `uploaded` is what SaveProfile has
// returned just now, which then needn't be read again.
Json Profile(Core& core, const std::string& player, const std::string& viewer, Json uploaded = {});

// The parts of a player's look besides their name: picture, level, border and badge, in the form that the game reads.
Json ProfileCard(Core& core, const std::string& player);

}  // namespace veloria::server::players
