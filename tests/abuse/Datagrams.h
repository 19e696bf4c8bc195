#pragma once

#include <memory>
#include <string>
#include <vector>

#include "tests/abuse/Doors.h"

struct _ENetHost;
struct _ENetPeer;

namespace veloria::abuse {

// Somebody who speaks to the voice server by its usual way, ENet's datagrams, and also by some that ENet never sends.
class Caller {
 public:
  // Connects, and greets the server as this player.
  Caller(const Host& host, const Account& account);
  ~Caller();
  Caller(const Caller&) = delete;
  Caller& operator=(const Caller&) = delete;

  bool IsConnected() const { return peer_ != nullptr; }
  void Say(const std::string& message);
  // Returns the server's next message; empty if none comes in this time. Without calls the line soon falls silent.
  std::string Hear(milliseconds patience);
  // Sends the commands of a datagram as they are. Returns its size.
  std::size_t SendRaw(const std::string& commands);

 private:
  _ENetHost* host_ = nullptr;
  _ENetPeer* peer_ = nullptr;
};

// A datagram's command that ENet would never send.
struct Trick {
  const char* name;
  std::string (*write)(int number);  // differs with each number
};
extern const std::vector<Trick> tricks;

}  // namespace veloria::abuse
