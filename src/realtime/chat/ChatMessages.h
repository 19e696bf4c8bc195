#pragma once

#include <chrono>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "net/packets/Chat.h"

// The chat as the game sees it.
namespace veloria::chat {

using Time = std::chrono::sys_time<std::chrono::milliseconds>;
using Properties = std::map<std::string, std::string>;

// What messages of both kinds have in common. They throw Error when their times can't be read.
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

// A channel that the player now listens to, with what was said there before, oldest first.
struct SubscribeChannelResult {
  std::string channelName;
  std::vector<ChannelMessage> channelMessages;
};

}  // namespace veloria::chat
