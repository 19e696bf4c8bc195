#pragma once

#include <string>
#include <string_view>

#include "base/Json.h"

// The message format of Socket.IO over Engine.IO 4. Each message is a text, and its first characters tell its kind.
namespace veloria::net::socketio {

inline constexpr const char* path = "/socket.io/";

// The kinds of Engine.IO messages.
inline constexpr char open = '0';
inline constexpr char close = '1';
inline constexpr char ping = '2';
inline constexpr char pong = '3';
// The kinds of Socket.IO messages, each together with its Engine.IO kind.
inline constexpr std::string_view connect = "40";
inline constexpr std::string_view disconnect = "41";
inline constexpr std::string_view event = "42";
inline constexpr std::string_view connectError = "44";

struct Event {
  std::string name;
  Json data;  // the data that is sent with the Socket.IO event; null if there is none
};

std::string WriteEvent(const Event& event);
// Reads a Socket.IO message that contains an event. Throws Error if the event doesn't belong to the default namespace.
Event ReadEvent(std::string_view message);

}  // namespace veloria::net::socketio
