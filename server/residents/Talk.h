#pragma once

#include <string>
#include <vector>

#include "base/Words.h"
#include "server/Core.h"
#include "server/api/Comments.h"

// These functions let residents write to others, in chats, comments and letters.
namespace veloria::server::residents {

// What a resident says in a channel. `answered` is the message that it quotes.
struct Remark {
  std::string speaker;
  std::string channel;
  Words words;  // everybody reads it in their own language
  std::int32_t minutesToLive = 0;
  std::string answered = {};
};
void Say(Core& core, const Remark& remark, std::chrono::minutes ago = {});

// Chooses the lines that residents say in a chat on one day, out of all lines in the file, and spreads them over the
// last hour. The next day continues with the lines that follow.
void TalkIn(Core& core, const std::string& channel, const std::vector<std::string>& speakers, const Json& lines,
            std::int64_t day);

// Writes the residents' comments about an item, in the order of a file, with the votes of the other residents. `by` is
// an author's place among `ids`; an answer names the comment above it by its place, counted from 1.
void Discuss(Core& core, const Comments& below, const Json& item, const std::vector<std::string>& ids,
             const Json& comments);

// Sends a private letter, in the language of its reader.
void WriteTo(Core& core, const std::string& resident, const std::string& player, const Words& text);

}  // namespace veloria::server::residents
