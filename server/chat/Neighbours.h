#pragma once

#include <functional>
#include <string>

namespace veloria::net {
struct ChannelMessage;
}

namespace veloria::server {

// What residents hear of the chat, on its thread. Without any, none of these is set.
struct Neighbours {
  // Somebody has written to a resident, a moment ago; several letters come as one.
  std::function<void(const std::string& receiver, const std::string& author, const std::string& text)> onLetter;
  std::function<void(const std::string& player)> onGuest;
  // In a channel; residents' own words, too.
  std::function<void(const net::ChannelMessage& message)> onWords;
  // Once a second while anybody is linked.
  std::function<void()> onSecond;
};

}  // namespace veloria::server
