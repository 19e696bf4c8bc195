#pragma once

#include <vector>

#include "server/Core.h"
#include "server/rooms/Rooms.h"

// The tables at which the residents play, from `server/data/residents.json`.
namespace veloria::server::residents {

// Lists the tables at which the residents play; the last one is the room in which they talk. Tables whose map isn't in
// the catalogue any more are left out.
std::vector<RunningTable> Tables(const Core& core, const Json& town);

// Describes residents as others see them in a seat.
std::vector<models::RoomOnlinePlayer> Players(Core& core, const std::vector<std::string>& ids);

}  // namespace veloria::server::residents
