#pragma once

#include "net/transport/Link.h"

namespace veloria::net {

// Connections over TCP, plain or encrypted. The host must be given as a numeric address.
std::shared_ptr<Link> OpenTcpLink(Loop& loop, const LinkTarget& target, LinkOwner& owner);
std::unique_ptr<Listener> ListenForTcpLinks(Loop& loop, const ListenOptions& options, Accept accept);

}  // namespace veloria::net
