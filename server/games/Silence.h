#pragma once

#include "server/rooms/House.h"

namespace veloria::server {

// Whether a moderator has closed the chat to this player.
bool IsSilenced(const House& house, const std::string& player);

// The name for a table or room that a player makes. Everybody reads it, so a player who is banned from writing can't
// choose it, and gets one made from their own name.
models::Text NameFor(const House& house, const std::string& maker);

}  // namespace veloria::server
