#pragma once

#include "server/Core.h"
#include "server/rooms/House.h"

namespace veloria::server {

// What rooms need from the services: they ask the store and the catalogue, and pay into the players' inboxes.
House HouseOf(Core& core, VoiceDoor voices);

}  // namespace veloria::server
