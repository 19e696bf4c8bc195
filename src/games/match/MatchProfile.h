#pragma once

#include "base/Json.h"
#include "models/room/Players.h"

namespace veloria::matches {

// The player's profile as it is sent to the match server. It contains the player's clan only on maps where clans
// matter.
Json WriteProfile(const models::RoomOnlinePlayer& player, bool isForClan);
// Reads the profile that another player has sent. Parts that can't be read are logged and left out.
models::RoomOnlinePlayer ReadProfile(const std::string& property);

}  // namespace veloria::matches
