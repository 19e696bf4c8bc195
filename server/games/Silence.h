#pragma once

#include "server/rooms/House.h"

namespace veloria::server {

// Whether a player's chat is closed.
bool IsSilenced(const House& house, const std::string& player);

// Such a player names no table or room either, since everybody would read that: what he makes gets his own name.
models::Text NameFor(const House& house, const std::string& maker);

}  // namespace veloria::server
