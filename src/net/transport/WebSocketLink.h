#pragma once

#include "net/transport/Link.h"

namespace veloria::net {

// How a WebSocket is used: its path, and whether messages are text or bytes.
struct WebSocketWay {
  std::string path = "/vnr";  // servers ignore the query behind the path
  bool isText = false;
};

// Links over WebSocket, plain or encrypted.
std::shared_ptr<Link> OpenWebSocketLink(Loop& loop, const LinkTarget& target, LinkOwner& owner,
                                        const WebSocketWay& way = {});
std::unique_ptr<Listener> ListenForWebSocketLinks(Loop& loop, const ListenOptions& options, Accept accept,
                                                  const WebSocketWay& way = {});

}  // namespace veloria::net
