#pragma once

#include <optional>

#include "base/Json.h"
#include "net/packets/Chat.h"
#include "net/packets/Rooms.h"

namespace veloria::server {

// What readers must know of a message's author; they drop a message that lacks any of it. `exposed` is what the author
// shows of himself.
net::TextMap Signature(const Json& exposed);

// The chat message, still without a channel, with which a player calls others to his table. Whoever
// reads it can join, since the password is in it. Nothing when all is over there.
std::optional<net::ChannelMessage> Invitation(const net::RoomInfo& room, const Json& exposed,
                                              const std::string& password);

}  // namespace veloria::server
