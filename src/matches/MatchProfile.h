#pragma once

#include "base/Json.h"
#include "models/room/Players.h"

namespace veloria::matches {

// The player's profile as it is sent to the match server; it names their clan only where that matters.
Json WriteProfile(const models::RoomOnlinePlayer& player, bool isForClan);
// Reads the profile of another player, who may send anything: parts that can't be read are logged and left out.
models::RoomOnlinePlayer ReadProfile(const std::string& property);

}  // namespace veloria::matches
