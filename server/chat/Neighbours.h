#pragma once

#include <functional>
#include <string>

namespace veloria::net {
struct ChannelMessage;
}

namespace veloria::server {

// The functions by which the chat tells the computer-run players what is written there, called on the chat's thread.
// None of them is set on a server without computer-run players.
struct Neighbours {
  // Called a moment after somebody has written private messages to a computer-run player; several messages come as one
  // text.
  std::function<void(const std::string& receiver, const std::string& author, const std::string& text)> onLetter;
  std::function<void(const std::string& player)> onGuest;
  // Called for every message in a chat channel, including those of computer-run players.
  std::function<void(const net::ChannelMessage& message)> onWords;
  // Called once a second while any player is connected to the chat.
  std::function<void()> onSecond;
};

}  // namespace veloria::server
