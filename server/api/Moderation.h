#pragma once

#include <string>

#include "server/core/Core.h"

namespace veloria::server {

// Carries out a sentence against a player: "ban" closes their account, "mute_chat" the chat, and so on. No days lift
// all their bans. The log tells who has ordered it.
void Punish(Core& core, const std::string& by, const std::string& player, const std::string& word, std::int64_t days);

constexpr std::int64_t forGood = 36'500;  // in days

}  // namespace veloria::server
