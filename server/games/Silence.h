#pragma once

#include "server/rooms/RoomServices.h"

namespace veloria::server {

// Whether a moderator has forbidden this player to write in the chat.
bool IsSilenced(const RoomServices& services, const std::string& player);

// Returns the name for a table or room that a player creates. Everybody reads it, so players who are banned from
// writing can't choose one, and get a name made from their own.
models::Text NameFor(const RoomServices& services, const std::string& maker);

}  // namespace veloria::server
