#pragma once

#include "server/core/Core.h"
#include "server/rooms/RoomServices.h"

namespace veloria::server {

// Connects the game rooms with the rest of the server: there they look up players and the rules of tables, and pay
// prizes into the players' inboxes.
RoomServices MakeRoomServices(Core& core, VoiceDoor voices);

}  // namespace veloria::server
