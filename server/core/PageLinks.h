#pragma once

#include <functional>
#include <map>
#include <string>

#include "net/transport/RequestStreams.h"
#include "server/http/Message.h"

namespace veloria::server {

// Leads the links of web pages to the servers of rooms, chat, voices and matches. A page reaches them through the port
// from which it has come itself, since some browsers trust this machine's certificate there alone: it opens a WebSocket
// at /link/PORT/PATH, with the port that the configuration names for the server. If the browser refuses that, the page
// sends POST requests to the same address instead.
class PageLinks {
 public:
  using Admit = std::function<void(const net::WebSocketRequest& request)>;

  void Add(int port, Admit admit) { doors_[std::to_string(port)] = std::move(admit); }
  // Answers a request for PORT/PATH.
  HttpResponse Answer(const std::string& path, const HttpRequest& request);

 private:
  std::map<std::string, Admit> doors_;
  net::RequestStreams streams_;
};

}  // namespace veloria::server
