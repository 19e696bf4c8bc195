#pragma once

#include "base/Json.h"
#include "net/packets/Chat.h"
#include "net/packets/Rooms.h"

namespace veloria::server {

// The chat message, still without a channel, with which a player calls others to his table. `exposed` is what he shows
// of himself; whoever reads the message can join by it, also with the password in it.
net::ChannelMessage Invitation(const net::RoomInfo& room, const Json& exposed, const std::string& password);

}  // namespace veloria::server
