#pragma once

#include <chrono>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "net/packets/Chat.h"

// Chat messages in the form in which the game uses them.
namespace veloria::chat {

using Time = std::chrono::sys_time<std::chrono::milliseconds>;
using Properties = std::map<std::string, std::string>;

// The common part of messages in channels and private messages. The constructor throws Error if a time can't be read.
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
