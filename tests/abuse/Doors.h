#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "net/packets/Core.h"
#include "tests/abuse/Host.h"
#include "tests/abuse/Line.h"

namespace veloria::abuse {

// A player's account, or what a stranger says instead.
struct Account {
  std::string player;
  std::string token;
};
// Signs a new device in.
Account NewAccount(const Host& host);
// What a player says first at the servers of rooms, chat and voices.
std::string Greeting(const Account& account);

// A door of the services, and how one speaks behind it: rooms and chat by TCP, all four servers by the WebSocket of a
// web page, or by a page's requests.
struct Door {
  enum class Way { Requests, Frames, Page, PageByRequests };
  const char* name;
  std::string_view station;
  Way way;
};
extern const std::vector<Door> doors;
const Door& DoorNamed(std::string_view name);

// What brings a packet to the servers of rooms, chat and voices.
template <net::PacketType Packet>
std::string Pack(net::OutgoingPacketActions action, const Packet& packet) {
  const net::Bytes bytes =
      net::Encode(net::Envelope{.action = action, .sendType = net::SendType::Reliable, .payload = net::Encode(packet)});
  return {bytes.begin(), bytes.end()};
}

// Something that can be said behind the doors of a station.
struct Message {
  const char* name;
  std::string_view station;
  std::function<std::string(const Account& account)> write;
};
extern const std::vector<Message> messages;
const Message& FindMessage(std::string_view station, std::string_view name);
std::vector<const Message*> MessagesFor(const Door& door);

// Somebody behind a door.
class Visitor {
 public:
  // Goes in. With an account, they greet the server as its player.
  Visitor(const Host& host, const Door& door, const Account& account);

  bool Say(const std::string& message, milliseconds patience = milliseconds(200));
  // What a message becomes on this door's line.
  std::string Wrap(const std::string& message) const;
  Line& Own() { return line_; }

 private:
  const Host& host_;
  const Door& door_;
  Line line_;
  // A page without WebSockets speaks by further requests, which name its link and count on.
  std::string link_;
  int pieces_ = 0;
  std::unique_ptr<Line> requests_;
};

}  // namespace veloria::abuse
