#include "net/transport/WebSocketLink.h"

namespace veloria::net {

// A browser opens links by WebSocket alone.
ConnectionProtocol ProtocolHere(ConnectionProtocol) { return ConnectionProtocol::WebSocketSecure; }

std::shared_ptr<Link> OpenLink(Loop& loop, const LinkTarget& target, LinkOwner& owner) {
  return OpenWebSocketLink(loop, target, owner);
}

}  // namespace veloria::net
