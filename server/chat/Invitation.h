#pragma once

#include <optional>

#include "base/Json.h"
#include "net/packets/Chat.h"
#include "net/packets/Rooms.h"

namespace veloria::server {

// What readers must know of a message's author; they drop a message that lacks any of it. `exposed` is the part of the
// author's profile that others may see.
net::TextMap Signature(const Json& exposed);

// The chat message with which a player invites others to their table; its channel is still to be filled in. Whoever
// reads it can join, since it contains the table's password. Nothing when the game at the table is over.
std::optional<net::ChannelMessage> Invitation(const net::RoomInfo& room, const Json& exposed,
                                              const std::string& password);

}  // namespace veloria::server
