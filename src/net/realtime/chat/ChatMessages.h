#pragma once

#include <chrono>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "net/packets/Chat.h"

// The messages of the text chat as the rest of the game uses them, independent of how they are sent.
namespace veloria::chat {

using Time = std::chrono::sys_time<std::chrono::milliseconds>;
using Properties = std::map<std::string, std::string>;

// The data that every chat message has, whether it is sent to a channel or to a single player. The constructor throws
// Error if the message's time can't be read.
struct Message {
  std::string messageId;
  std::string senderId;
  std::string message;
  Properties properties;
  Time createAt;
  std::optional<Time> editedAt;

 protected:
  explicit Message(const auto& packet);
};

struct ChannelMessage : Message {
  explicit ChannelMessage(const net::ChannelMessage& packet);
  std::string channelName;
};

struct PrivateMessage : Message {
  explicit PrivateMessage(const net::PrivateMessage& packet);
  std::string receiverId;
};

// A channel to which the player has subscribed, with its earlier messages, the oldest first.
struct SubscribeChannelResult {
  std::string channelName;
  std::vector<ChannelMessage> channelMessages;
};

}  // namespace veloria::chat
