#pragma once

#include <map>

#include "net/transport/Link.h"

namespace veloria::net {

class Stream;

// The options of a WebSocket connection: its path, and whether messages are sent as text or as bytes.
struct WebSocketWay {
  std::string path = "/vnr";  // the path in the WebSocket's address, without any query after a "?"
  bool isText = false;
};

// Connections over WebSocket, plain or encrypted. The target's host must be a numeric address.
std::shared_ptr<Link> OpenWebSocketLink(Loop& loop, const LinkTarget& target, LinkOwner& owner,
                                        const WebSocketWay& way = {});
std::unique_ptr<Listener> ListenForWebSocketLinks(Loop& loop, const ListenOptions& options, Accept accept,
                                                  const WebSocketWay& way = {});

// A request for a WebSocket that has come to the HTTP server, with the connection to its client.
struct WebSocketRequest {
  std::shared_ptr<Stream> stream;
  std::string path;
  std::map<std::string, std::string> headers;
};
// Accepts the client as if they had called a listener on this loop. Any thread may call this.
void AdmitWebSocketLink(Loop& loop, const WebSocketRequest& request, const LinkLimits& limits, Accept accept,
                        const WebSocketWay& way = {});

}  // namespace veloria::net
