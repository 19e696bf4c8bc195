/*
 * Chooses the TCP or WebSocket code for a connection or a listener by protocol alone, and passes
 * the arguments on unchanged. The plain and the secure variant of a protocol share one function,
 * which gets the whole target or options and so can still tell them apart.
 */
#include "net/transport/Link.h"
#include "net/transport/TcpLink.h"
#include "net/transport/WebSocketLink.h"

namespace veloria::net {

std::shared_ptr<Link> OpenLink(Loop& loop, const LinkTarget& target, LinkOwner& owner) {
  switch (target.protocol) {
    case ConnectionProtocol::Tcp:
    case ConnectionProtocol::TcpSecure:
      return OpenTcpLink(loop, target, owner);
    case ConnectionProtocol::WebSocket:
    case ConnectionProtocol::WebSocketSecure:
      return OpenWebSocketLink(loop, target, owner);
    // ENet and KCP end up here, before any link exists.
    default:
      throw Error("This transport isn't built yet");
  }
}

std::unique_ptr<Listener> Listen(Loop& loop, const ListenOptions& options, Accept accept) {
  switch (options.protocol) {
    case ConnectionProtocol::Tcp:
    case ConnectionProtocol::TcpSecure:
      return ListenForTcpLinks(loop, options, std::move(accept));
    case ConnectionProtocol::WebSocket:
    case ConnectionProtocol::WebSocketSecure:
      return ListenForWebSocketLinks(loop, options, std::move(accept));
    default:
      throw Error("This transport isn't built yet");
  }
}

}  // namespace veloria::net
