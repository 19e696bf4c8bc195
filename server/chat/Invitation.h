#pragma once

#include <optional>

#include "base/Json.h"
#include "net/packets/Chat.h"
#include "net/packets/Rooms.h"

namespace veloria::server {

// Returns what a chat message must tell about its author, such as their name; games drop a message that lacks any of
// it. `exposed` is the part of the author's profile that others may see.
net::TextMap Signature(const Json& exposed);

// Makes the chat message with which a player invites others to their table; the caller fills in the channel. Everybody
// who reads it can join, since it contains the table's password. Gives no message when the game at the table is over.
std::optional<net::ChannelMessage> Invitation(const net::RoomInfo& room, const Json& exposed,
                                              const std::string& password);

}  // namespace veloria::server
