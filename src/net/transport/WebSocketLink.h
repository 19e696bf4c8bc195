#pragma once

#include "net/transport/Link.h"

namespace veloria::net {

// What is spoken over a WebSocket: at which path, and whether in messages of text or of bytes.
struct WebSocketWay {
  std::string path = "/vnr";  // a server leaves the query aside
  bool isText = false;
};

// Links over WebSocket, plain or with TLS.
std::shared_ptr<Link> OpenWebSocketLink(Loop& loop, const LinkTarget& target, LinkOwner& owner,
                                        const WebSocketWay& way = {});
std::unique_ptr<Listener> ListenForWebSocketLinks(Loop& loop, const ListenOptions& options, Accept accept,
                                                  const WebSocketWay& way = {});

}  // namespace veloria::net
