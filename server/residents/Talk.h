#pragma once

#include <string>
#include <vector>

#include "base/Words.h"
#include "server/Core.h"
#include "server/api/Comments.h"

// How residents write to others.
namespace veloria::server::residents {

// What is said on a day, of all that a file has for a chat: the next day goes on from there.
Json TalkOf(std::int64_t day, const Json& lines);

// The lines of a chat, said in turn during the last hour.
void TalkIn(Core& core, const std::string& channel, const std::vector<std::string>& speakers, const Json& lines,
            std::int32_t minutesToLive);

// What residents say below an item, in the order of a file, and what the others think of it. `by` is an author's place
// among `ids`; an answer names the comment above it by its place, from 1.
void Discuss(Core& core, const Comments& below, const Json& item, const std::vector<std::string>& ids,
             const Json& comments);

// A private letter, in the language of its reader.
void WriteTo(Core& core, const std::string& resident, const std::string& player, const Words& text);

}  // namespace veloria::server::residents
