#pragma once

#include <memory>
#include <string>

#include "server/Addresses.h"
#include "server/Core.h"
#include "server/http/Message.h"

namespace veloria::server {

// The servers to which players stay connected: rooms and chat, each on its own port and thread.
class RealTime {
 public:
  // Rooms take this port, the chat the next one; 0 takes free ones. The start-up table names the transport.
  RealTime(Core& core, const std::string& address, int port);
  ~RealTime();

  void AddTo(Addresses& addresses, const std::string& host) const;

  // Answers the game's question where a service is: "v1/chat/get?protocol=1".
  HttpResponse Balance(const std::string& path) const;

 private:
  struct Servers;
  const int protocol_;
  std::unique_ptr<Servers> servers_;
};

}  // namespace veloria::server
