#pragma once

#include <string>

#include "models/room/Players.h"
#include "server/configuration/Limits.h"
#include "server/core/Core.h"

namespace veloria::server::players {

// These functions read a value from a record that a player's device has uploaded. A device may send anything, so a
// value that can't be read, or is too long, counts as missing.
int Number(const Json& record, std::string_view key, int fallback);
std::string Text(const Json& record, std::string_view key, const char* fallback = "",
                 std::size_t longest = limits::text);
// Reads a list of whole numbers from a record that a player's device has uploaded. The list may be written as a text,
// or stand in another record under the name `inner`.
Json Numbers(const Json* value, std::string_view inner = "");

// Makes a player's public profile, which the games of all others read, from what the player's device has sent. The
// device can't choose the player's id, or claim that the player is the "king", a title that the configuration gives to
// one player. If the new name isn't allowed, the player keeps the name from `before`, the earlier profile.
Json Expose(const Core& core, const std::string& player, const Json& sent, const Json& before);

// A player's public profile (`exposed`), from a database row, without badges and VIP marks that have expired since the
// device sent them. For a new player it only has a guest's name.
Json PublicProfileOf(Core& core, const Json& row);
Json PublicProfileOf(Core& core, const std::string& player);

// The name by which others may know a player.
std::string ShownName(Core& core, const std::string& player);

// Describes a player as an entry in a list of friends, without the settings that one friend has made for the other.
Json FriendCard(const std::string& player, const Json& exposed);

// Describes a player as the others at a table see them, from the player's public profile.
models::RoomOnlinePlayer Seat(const Json& exposed);

}  // namespace veloria::server::players
