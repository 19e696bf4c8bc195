#pragma once

#include <functional>
#include <string>

namespace veloria::net {
struct ChannelMessage;
}

namespace veloria::server {

// Functions that the chat calls so that the residents learn what is written there. They are called on the chat's
// thread; on a server without residents they are empty.
struct ResidentListeners {
  // Called a moment after somebody has written private messages to a resident; several messages come as one text.
  std::function<void(const std::string& receiver, const std::string& author, const std::string& text)> onLetter;
  std::function<void(const std::string& player)> onGuest;
  // Called for every message in a chat channel, including those of residents.
  std::function<void(const net::ChannelMessage& message)> onWords;
  // Called once a second while any player is connected to the chat, so that residents can write there.
  std::function<void()> onSecond;
};

}  // namespace veloria::server
