#pragma once

#include <string>

#include "server/Core.h"

namespace veloria::server::players {

// Keeps a player's record, and of it and of the part `sent` for others what they may see. Returns that for `Profile`.
Json SaveProfile(Core& core, const std::string& player, const Json& record, const Json& sent);

// A player's profile as `viewer` may see it, in the form in which the game reads it. What has just been uploaded
// needn't be read again.
Json Profile(Core& core, const std::string& player, const std::string& viewer, Json uploaded = {});

// What is drawn of a player beside his name: picture, level, border and badge, in the same form.
Json ProfileCard(Core& core, const std::string& player);

}  // namespace veloria::server::players
