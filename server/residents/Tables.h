#pragma once

#include <vector>

#include "server/Core.h"
#include "server/rooms/Rooms.h"

// The tables at which the residents play, from `server/data/residents.json`.
namespace veloria::server::residents {

std::vector<RunningTable> Tables(const Core& core, const Json& tables);
// The room in which they talk.
RunningTable TalkRoom(const Core& core, const Json& room);

// The residents as they sit at them.
std::vector<models::RoomOnlinePlayer> Players(Core& core);

}  // namespace veloria::server::residents
