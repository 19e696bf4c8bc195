#pragma once

#include <string>

#include "server/core/Core.h"

namespace veloria::server::chat {

// The name of the chat channel of the lobby, which everybody reads.
inline constexpr const char* publicChannel = "Global";

// Whether this is the channel of a chat for players of certain levels.
bool IsTier(const Core& core, const std::string& channel);

void PrepareClosing(Core& core);

// Closes or opens chats when a moderator commands it: the public chat ("public"), or the chats for players of one level
// ("tiers").
void SetClosed(Core& core, const std::string& chat, bool isClosed);

// Lists the chats that moderators have closed, in one text.
std::string Closed(Core& core);

// Whether a channel accepts what a player writes, provided that they may write at all: closed chats are for moderators
// only, and a clan's channel is for its members.
bool IsOpenTo(Core& core, const std::string& player, const std::string& channel);

// Notes in the app configuration which chats are closed, for games that start now.
void MarkClosed(Core& core, Json& application);

}  // namespace veloria::server::chat
