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

struct ChannelMessage {
  // Throws Error when the times can't be read.
  explicit ChannelMessage(const net::ChannelMessage& packet);

  std::string messageId;
  std::string channelName;
  std::string senderId;
  std::string message;
  Properties properties;
  Time createAt;
  std::optional<Time> editedAt;
};

struct PrivateMessage {
  explicit PrivateMessage(const net::PrivateMessage& packet);

  std::string messageId;
  std::string senderId;
  std::string receiverId;
  std::string message;
  Properties properties;
  Time createAt;
  std::optional<Time> editedAt;
};

// A channel that the player now listens to, with what was said there before, oldest first.
struct SubscribeChannelResult {
  std::string channelName;
  std::vector<ChannelMessage> channelMessages;
};

}  // namespace veloria::chat
