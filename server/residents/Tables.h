#pragma once

#include <vector>

#include "server/Core.h"
#include "server/rooms/Rooms.h"

// The tables at which the residents play, from `server/data/residents.json`.
namespace veloria::server::residents {

// These tables; the last one is the room in which the residents talk. Tables whose map isn't in the catalogue any more
// are left out.
std::vector<RunningTable> Tables(const Core& core, const Json& town);

// These residents as they look in a seat.
std::vector<models::RoomOnlinePlayer> Players(Core& core, const std::vector<std::string>& ids);

}  // namespace veloria::server::residents
