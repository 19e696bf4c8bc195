#pragma once

#include <string>
#include <string_view>

#include "base/Json.h"

// The words of Socket.IO over Engine.IO 4: each message is a text that begins with its kind.
namespace veloria::net::socketio {

inline constexpr const char* path = "/socket.io/";

// The kinds of Engine.IO, as the first character of a message.
inline constexpr char open = '0';
inline constexpr char close = '1';
inline constexpr char ping = '2';
inline constexpr char pong = '3';
// Those of Socket.IO, in a message of Engine.IO.
inline constexpr std::string_view connect = "40";
inline constexpr std::string_view disconnect = "41";
inline constexpr std::string_view event = "42";
inline constexpr std::string_view connectError = "44";

struct Event {
  std::string name;
  Json data;  // null when nothing came along
};

std::string WriteEvent(const Event& event);
// Of a message that begins with `event`; throws Error when it is none of the default namespace.
Event ReadEvent(std::string_view message);

}  // namespace veloria::net::socketio
