#pragma once

#include <string>
#include <vector>

#include "server/Core.h"
#include "server/players/Words.h"

// How residents write to others.
namespace veloria::server::residents {

// The lines of a chat, said in turn during the last hour.
void TalkIn(Core& core, const std::string& channel, const std::vector<std::string>& speakers, const Json& lines,
            std::int32_t minutesToLive);

// A private letter, in the language of who gets it.
void WriteTo(Core& core, const std::string& resident, const std::string& player, const players::Words& text);

// Whether a resident has answered what somebody wrote to him.
bool HasAnswered(Core& core, const std::string& resident, const std::string& author);

}  // namespace veloria::server::residents
