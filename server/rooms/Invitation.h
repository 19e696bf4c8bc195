#pragma once

#include <string>

#include "base/Json.h"
#include "models/room/RoomMetaData.h"

namespace veloria::server {

// What an invitation to this table holds. The players' own games write the same.
Json InvitationTo(const std::string& room, const std::string& map, const models::RoomMetaData& table);

}  // namespace veloria::server
