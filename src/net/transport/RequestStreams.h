#pragma once

#include "net/transport/WebSocketLink.h"

namespace veloria::net {

// Carries the WebSockets of pages whose browser refuses real ones, by ordinary requests. The server's half of such a
// WebSocket is an answer that goes on until the link ends. The page sends its own half in the bodies of further
// requests, one after the other. Any thread may use this class.
class RequestStreams {
 public:
  RequestStreams();

  // Begins to answer a page's request, and then calls `admit` with what looks like a real WebSocket's request. The
  // answer's header "X-Link" is the name that the page's further requests have to tell.
  void Open(WebSocketRequest request, std::function<void(const WebSocketRequest&)> admit);

  // Takes what the page with this link says. Its pieces are numbered from 0 on, since browsers sometimes repeat a
  // request. Gives false if the link is closed.
  bool Add(const std::string& link, int number, std::string_view piece);

 private:
  struct Present;
  std::shared_ptr<Present> present_;
};

}  // namespace veloria::net
