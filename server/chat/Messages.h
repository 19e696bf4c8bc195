#pragma once

#include <chrono>

#include "net/packets/Chat.h"
#include "server/Core.h"

namespace veloria::server {

// Stands in quotes for words that were removed; the game says it in its player's language.
inline constexpr const char* removalNotice = "Removed By Admin";

// Who writes, and which badge he wears, is not for his own game to say.
void Attest(Core& core, const std::string& author, net::TextMap& properties);

// A message that another one answers.
struct Quoted {
  std::string sender;
  std::string message;
  net::TextMap properties;
};
// Lets a message quote what was really said. Without a quoted one, which its author may not read or which is gone, it
// answers nothing.
void Quote(const std::optional<Quoted>& quoted, net::TextMap& properties);

// What a message says in English, when it speaks both languages: among its properties.
inline constexpr const char* inEnglish = "in_english";
inline bool IsTranslated(const net::ChannelMessage& message) {
  return message.properties && message.properties->contains(inEnglish);
}
// Leaves the language of its reader.
void Translate(Core& core, const std::string& reader, net::ChannelMessage& message);

// Messages with a button, or in both languages, come from the services alone: players' own ones lead nowhere.
void DropLink(net::TextMap& properties);

// The lasting messages of channels and private conversations. A message is gone when its time to live is over, or with
// its author. Whoever may not do something, or names a message that isn't there, gets a Refusal.
class Messages {
 public:
  explicit Messages(Core& core);

  // Keeps a message and fills in what is the server's to say: id, author and time.
  net::ChannelMessage Add(const std::string& author, net::ChannelMessage message, std::chrono::minutes ago = {});
  net::PrivateMessage Add(const std::string& author, net::PrivateMessage message);

  // The message that its author has sent already and sends again; nothing for a new one.
  std::optional<net::ChannelMessage> Known(const std::string& author, const net::ChannelMessage& message);
  std::optional<net::PrivateMessage> Known(const std::string& author, const net::PrivateMessage& message);

  // Authors edit and remove their own messages. Moderators also remove those of others in channels, and the leaders of
  // a clan those in its own.
  net::ChannelMessage Edit(const std::string& author, const net::UpdateChannelMessageRequest& change);
  net::PrivateMessage Edit(const std::string& author, const net::UpdatePrivateMessageRequest& change);
  void Remove(const std::string& player, const net::RemoveChannelMessageRequest& request);
  void Remove(const std::string& player, const net::RemovePrivateMessageRequest& request);

  // Whether a player may read and write there.
  bool IsOpenTo(const std::string& player, const std::string& channel);
  // The latest messages, oldest first.
  std::vector<net::ChannelMessage> History(const std::string& channel, std::int32_t count);
  std::vector<net::PrivateMessage> History(const std::string& player, const std::string& other, std::int32_t count);
  // Deletes some of the messages whose time is over. Called again and again, since after days switched off there may be
  // so many that all orders would wait.
  void ClearSome();
  // Private answers in the lobby's chat are told only once, so they wait for whoever isn't linked.
  void KeepAnswer(const net::PrivateMessage& answer);
  // Those that wait for a player, who gets them now.
  std::vector<net::PrivateMessage> TakeAnswers(const std::string& player);
  // With whom a player has conversations, the latest first.
  std::vector<std::string> Partners(const std::string& player);

 private:
  std::int64_t Now() const;  // Unix milliseconds
  // Refuses an author who may say nothing now, or not in this channel, or not to this receiver.
  void RequirePermission(const std::string& author, const net::Text& channel, const net::Text& receiver,
                         std::int32_t ttl);
  // Refuses one from whom the receiver wants no private messages that live so many minutes.
  void RequireWelcome(const std::string& author, const std::string& receiver, std::int32_t ttl);
  Json KnownRow(const std::string& author, const net::TextMap& properties);
  template <typename Message>
  Message Store(const std::string& author, Message message, const net::Text& channel, const net::Text& receiver,
                std::chrono::minutes ago = {});
  // The row of a living message in a channel, or between a player and another one.
  Json Row(const net::Text& id, const net::Text& channel);
  Json Row(const net::Text& id, const std::string& player, const net::Text& other);
  // Takes away a row's words, and those of answers that quote them. What is left keeps later answers from bringing them
  // back.
  void Erase(const Json& row);
  // Lets a message that an author writes quote only what he may read, in the words that stand there.
  void CheckQuote(const std::string& author, net::TextMap& properties);
  Json Change(const Json& row, const std::string& author, const net::Text& text, net::TextMap properties);

  Core& core_;
};

}  // namespace veloria::server
