#pragma once

#include <string>
#include <vector>

#include "base/Words.h"
#include "server/core/Core.h"
#include "server/players/Comments.h"

// These functions let the residents write chat messages, comments and letters.
namespace veloria::server::residents {

// What a resident writes in a chat channel. `answered` is the message that it quotes.
struct Remark {
  std::string speaker;
  std::string channel;
  Words words;  // the chat message in Persian and English; everybody reads it in their own language
  std::int32_t minutesToLive = 0;
  std::string answered = {};
};
void Say(Core& core, const Remark& remark, std::chrono::minutes ago = {});

// Chooses the lines that residents write in a chat on one day, out of all lines in the file, and spreads them over the
// last hour. The next day continues with the lines that follow.
void TalkIn(Core& core, const std::string& channel, const std::vector<std::string>& speakers, const Json& lines,
            std::int64_t day);

// Writes the comments of residents about an item, and lets the other residents like or dislike them. `comments` is a
// list from the configuration file. Each entry names its author by their position in `ids`; a reply also gives the
// number of the comment that it answers, counted from 1.
void Discuss(Core& core, const players::Comments& below, const Json& item, const std::vector<std::string>& ids,
             const Json& comments);

// Sends a private letter from a resident, in the language of its reader.
void WriteTo(Core& core, const std::string& resident, const std::string& player, const Words& text);

}  // namespace veloria::server::residents
