#pragma once

#include "base/Json.h"
#include "models/room/Players.h"

namespace veloria::matches {

// A player as he tells of himself at the match server; of his clan only where that matters.
Json WriteProfile(const models::RoomOnlinePlayer& player, bool isForClan);
// What can't be read is logged and left out; he may say what he likes.
models::RoomOnlinePlayer ReadProfile(const std::string& property);

}  // namespace veloria::matches
