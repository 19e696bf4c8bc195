/*
 * Chooses among all four transports for connecting and for listening. Opening a link has one check
 * of its own before the choice, which concerns the keys of ENet and KCP; listening goes straight
 * to the transport.
 */
#include "base/KnownHost.h"
#include "net/transport/EnetLink.h"
#include "net/transport/KcpLink.h"
#include "net/transport/TcpLink.h"
#include "net/transport/WebSocketLink.h"

namespace veloria::net {

ConnectionProtocol ProtocolHere(ConnectionProtocol offered) { return offered; }

std::shared_ptr<Link> OpenLink(Loop& loop, const LinkTarget& target, LinkOwner& owner) {
  const bool isDatagram = target.protocol == ConnectionProtocol::Enet || target.protocol == ConnectionProtocol::Kcp;
  // Refuses before any transport is touched. An ENet target without a key throws here if its name
  // is a known host, while the same target over TCP goes on. `name` is tested because `host` may
  // be only a number.
  if (isDatagram && !target.key && KnownHost::IsAt(target.name)) throw Error("the host has given no key yet");
  switch (target.protocol) {
    case ConnectionProtocol::Tcp:
    case ConnectionProtocol::TcpSecure:
      return OpenTcpLink(loop, target, owner);
    case ConnectionProtocol::WebSocket:
    case ConnectionProtocol::WebSocketSecure:
      return OpenWebSocketLink(loop, target, owner);
    case ConnectionProtocol::Enet:
      return OpenEnetLink(loop, target, owner);
    case ConnectionProtocol::Kcp:
      return OpenKcpLink(loop, target, owner);
  }
  // Reached only by a value outside the cases above; without the throw the function would end
  // without a result.
  throw Error("No such transport");
}

std::unique_ptr<Listener> Listen(Loop& loop, const ListenOptions& options, Accept accept) {
  switch (options.protocol) {
    case ConnectionProtocol::Tcp:
    case ConnectionProtocol::TcpSecure:
      return ListenForTcpLinks(loop, options, std::move(accept));
    case ConnectionProtocol::WebSocket:
    case ConnectionProtocol::WebSocketSecure:
      return ListenForWebSocketLinks(loop, options, std::move(accept));
    case ConnectionProtocol::Enet:
      return ListenForEnetLinks(loop, options, std::move(accept));
    case ConnectionProtocol::Kcp:
      return ListenForKcpLinks(loop, options, std::move(accept));
  }
  throw Error("No such transport");
}

}  // namespace veloria::net
