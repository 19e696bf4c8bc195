#pragma once

#include "server/rooms/House.h"

namespace veloria::server {

// Whether a moderator has closed the chat to this player.
bool IsSilenced(const House& house, const std::string& player);

// The name for a table or room of this maker. Everybody would read a name that they choose, so players who may not
// write get one made of their own name.
models::Text NameFor(const House& house, const std::string& maker);

}  // namespace veloria::server
