#pragma once

#include <vector>

#include "server/core/Core.h"
#include "server/rooms/Rooms.h"

// The tables at which the residents play, from `server/data/residents.json`.
namespace veloria::server::residents {

// Lists the tables at which residents play; the last entry is the chat room in which they talk. Tables are left out if
// their map is no longer in the catalogue.
std::vector<RunningTable> Tables(const Core& core, const Json& town);

// Describes residents as others at a table see them.
std::vector<models::RoomOnlinePlayer> Players(Core& core, const std::vector<std::string>& ids);

}  // namespace veloria::server::residents
