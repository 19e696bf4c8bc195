#pragma once

#include <optional>
#include <string>

#include "net/packets/Chat.h"

// What the properties of messages mean, in chats as well as in talk rooms.
namespace veloria::server {

// The text that stands in place of a removed message, also where other messages quote it. The game shows it in its
// player's language.
inline constexpr const char* removalNotice = "Removed By Admin";

// The property of a message that holds its English words, if the message is written in both languages.
inline constexpr const char* inEnglish = "in_english";
inline bool IsTranslated(const net::ChannelMessage& message) {
  return message.properties && message.properties->contains(inEnglish);
}

// Returns a property of a message; empty when the message doesn't have it.
std::string PropertyOf(const net::TextMap& properties, const char* key);
// Overwrites a property of a message, but only if the message has that property.
void ReplaceExisting(net::TextMap& properties, const char* key, const std::string& value);

// The message that another message quotes, because it answers it.
struct Quoted {
  std::string sender;
  std::string message;
  net::TextMap properties;
};
// Replaces the quote in a message by what the quoted message really says. If that message is gone, or the author may
// not read it, the quote is removed.
void Quote(const std::optional<Quoted>& quoted, net::TextMap& properties);

// Removes from a player's message the properties that give it a button or a second language, since only the server's
// own messages may have them.
void DropLink(net::TextMap& properties);

}  // namespace veloria::server
