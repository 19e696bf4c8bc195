#pragma once

#include <vector>

#include "server/Core.h"
#include "server/rooms/Rooms.h"

// The tables at which the residents play, from `server/data/residents.json`.
namespace veloria::server::residents {

// The last one is the room in which they talk. One whose map has left the catalogue is left out.
std::vector<RunningTable> Tables(const Core& core, const Json& town);

// These residents as they sit at them.
std::vector<models::RoomOnlinePlayer> Players(Core& core, const std::vector<std::string>& ids);

}  // namespace veloria::server::residents
