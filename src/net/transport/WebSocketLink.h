#pragma once

#include "net/transport/Link.h"

namespace veloria::net {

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

}  // namespace veloria::net
