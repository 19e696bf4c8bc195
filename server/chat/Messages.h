#pragma once

#include <chrono>

#include "net/packets/Chat.h"
#include "server/core/Core.h"
#include "server/core/MessageProperties.h"

namespace veloria::server {

// Writes into a message who its author is, and which badge they wear; the author's own game isn't trusted with that.
void WriteAuthor(Core& core, const std::string& author, net::TextMap& properties);

// Leaves in a message that is written in both languages only the words in the reader's language.
void Translate(Core& core, const std::string& reader, net::ChannelMessage& message);

// The words of the latest private message from one player to another. Empty if it doesn't exist any more, or is a
// sticker or a voice message.
std::string LastWords(Core& core, const std::string& author, const std::string& receiver);

// The stored messages of channels and private conversations. A message is gone when its time to live is over, or with
// its author. Players who may not do something, or name a message that isn't there, get a Refusal.
class Messages {
 public:
  explicit Messages(Core& core);

  // Keeps a message and fills in what only the server may decide: id, author and time.
  net::ChannelMessage Add(const std::string& author, net::ChannelMessage message, std::chrono::minutes ago = {});
  net::PrivateMessage Add(const std::string& author, net::PrivateMessage message);

  // Finds the stored copy of a message that its author's game sends a second time; gives nothing for a new message.
  std::optional<net::ChannelMessage> Known(const std::string& author, const net::ChannelMessage& message);
  std::optional<net::PrivateMessage> Known(const std::string& author, const net::PrivateMessage& message);

  // Authors edit and remove their own messages. Moderators also remove messages of others in channels, and the leaders
  // of a clan those in the clan's channel.
  net::ChannelMessage Edit(const std::string& author, const net::UpdateChannelMessageRequest& change);
  net::PrivateMessage Edit(const std::string& author, const net::UpdatePrivateMessageRequest& change);
  void Remove(const std::string& player, const net::RemoveChannelMessageRequest& request);
  void Remove(const std::string& player, const net::RemovePrivateMessageRequest& request);

  // Removes all messages of a player from channels, and tells which these were.
  std::vector<net::RemoveChannelMessageRequest> EraseWords(const std::string& author);
  // Refuses what a player wants to write in public while their account is too new for that. So whoever is banned
  // doesn't go on at once with another account.
  void RequireAge(const std::string& author, const net::Text& channel);
  // Whether a player may read and write in this chat channel.
  bool IsOpenTo(const std::string& player, const std::string& channel);
  // The latest messages of a channel or a private conversation, the oldest first.
  std::vector<net::ChannelMessage> History(const std::string& channel, std::int32_t count);
  std::vector<net::PrivateMessage> History(const std::string& player, const std::string& other, std::int32_t count);
  // Deletes some of the expired messages. Called again and again, since after days switched off there may be so many
  // that deleting all at once would block other requests.
  void ClearSome();
  // Keeps a private answer to a message of the lobby's chat until its receiver connects; then it is sent, and deleted.
  void KeepAnswer(const net::PrivateMessage& answer);
  // Returns the private answers that wait for a player, and deletes them, since the player gets them now.
  std::vector<net::PrivateMessage> TakeAnswers(const std::string& player);
  // The people with whom a player has conversations, the latest first.
  std::vector<std::string> Partners(const std::string& player);

 private:
  std::int64_t Now() const;  // the present time in milliseconds since 1970
  // Refuses a message if its author may not write at all now, or not in this channel, or not to this receiver.
  void RequirePermission(const std::string& author, const net::Text& channel, const net::Text& receiver,
                         std::int32_t ttl);
  // Refuses a private message if its receiver doesn't accept it from this author. `ttl` is how many minutes the message
  // would be kept; between players who aren't friends, that may only be a short time.
  void RequireWelcome(const std::string& author, const std::string& receiver, std::int32_t ttl);
  Json KnownRow(const std::string& author, const net::TextMap& properties);
  template <typename Message>
  Message Store(const std::string& author, Message message, const net::Text& channel, const net::Text& receiver,
                std::chrono::minutes ago = {});
  // Finds the stored row of a message whose time isn't over, in a channel or between two players.
  Json Row(const net::Text& id, const net::Text& channel);
  Json Row(const net::Text& id, const std::string& player, const net::Text& other);
  // Removes the words of a message, also where other messages quote them. Its row stays, so that later messages can't
  // quote the removed words.
  void Erase(const Json& row);
  // Makes sure that a new message quotes only what its author may read, and in the original words.
  void CheckQuote(const std::string& author, net::TextMap& properties);
  Json Change(const Json& row, const std::string& author, const net::Text& text, net::TextMap properties);

  Core& core_;
};

}  // namespace veloria::server
