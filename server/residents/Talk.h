#pragma once

#include <string>
#include <vector>

#include "base/Words.h"
#include "server/Core.h"
#include "server/api/Comments.h"

// How residents write to others.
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

// A day's lines of a chat, of all that a file has, said in turn during the last hour. The next day goes on from there.
void TalkIn(Core& core, const std::string& channel, const std::vector<std::string>& speakers, const Json& lines,
            std::int64_t day);

// Writes the residents' comments about an item, in the order of a file, with the votes of the other residents. `by` is
// an author's place among `ids`; an answer names the comment above it by its place, counted from 1.
void Discuss(Core& core, const Comments& below, const Json& item, const std::vector<std::string>& ids,
             const Json& comments);

// Sends a private letter, in the language of its reader.
void WriteTo(Core& core, const std::string& resident, const std::string& player, const Words& text);

}  // namespace veloria::server::residents
