#pragma once

#include <string>

#include "server/Core.h"

namespace veloria::server::chat {

// The lobby's own, which everybody reads.
inline constexpr const char* publicChannel = "Global";

void PrepareClosing(Core& core);

// Moderators close and open the public chat ("public") and those of the levels ("tiers").
void SetClosed(Core& core, const std::string& chat, bool isClosed);

// The chats that are closed now, in one text.
std::string Closed(Core& core);

// Whether a channel takes what a player writes, if he may write at all: a closed chat is the moderators' alone, and a
// clan's channel its members'.
bool IsOpenTo(Core& core, const std::string& player, const std::string& channel);

// Puts into the app configuration which chats are closed, for games that start now.
void MarkClosed(Core& core, Json& application);

}  // namespace veloria::server::chat
