#pragma once

#include <string>

#include "server/Core.h"

namespace veloria::server::players {

// Keeps a player's record, and of this record and the part `sent` for others everything that others may see. Returns
// the latter for `Profile`.
Json SaveProfile(Core& core, const std::string& player, const Json& record, const Json& sent);

// A player's profile as `viewer` may see it, in the form that the game reads. `uploaded` is what SaveProfile has
// returned just now, which then needn't be read again.
Json Profile(Core& core, const std::string& player, const std::string& viewer, Json uploaded = {});

// The parts of a player's look beside their name: picture, level, border and badge, in the same form.
Json ProfileCard(Core& core, const std::string& player);

}  // namespace veloria::server::players
