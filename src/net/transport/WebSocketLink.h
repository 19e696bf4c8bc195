#pragma once

#include "net/transport/Link.h"

namespace veloria::net {

// Links over WebSocket, plain or with TLS: each message is a binary one.
std::shared_ptr<Link> OpenWebSocketLink(Loop& loop, const LinkTarget& target, LinkOwner& owner);
std::unique_ptr<Listener> ListenForWebSocketLinks(Loop& loop, const ListenOptions& options, Accept accept);

}  // namespace veloria::net
