#pragma once

#include <string>

#include "models/room/Players.h"
#include "server/Core.h"
#include "server/Limits.h"

namespace veloria::server::players {

// Reads of what devices uploaded. It is theirs to fill: a member that can't be read, or is too long for others, counts
// as missing.
int Number(const Json& record, std::string_view key, int fallback);
std::string Text(const Json& record, std::string_view key, const char* fallback = "",
                 std::size_t longest = limits::text);
// The whole numbers of a list, which may come as its text or within a record under a name of its own.
Json Numbers(const Json* value, std::string_view inner = "");

// The part of a player that everybody's game reads, made of what his device sent. Who he is and whether he is the king
// is not for the device to say. A name that may not be shown leaves the last one, `before`, in its place.
Json Expose(const Core& core, const std::string& player, const Json& sent, const Json& before);

// The exposed part from a row with a player's `id` and `exposed`, without marks of what has ended since his device sent
// it; a newcomer's holds only a guest's name.
Json Exposure(Core& core, const Json& row);

// The name by which others may know a player.
std::string ShownName(Core& core, const std::string& player);

// A player as he stands in lists of friends, without the switches that belong to a pair of players.
Json FriendCard(const std::string& player, const Json& exposed);

// The player at a table, as his exposed part shows him.
models::RoomOnlinePlayer Seat(const Json& exposed);

}  // namespace veloria::server::players
