#pragma once

#include "net/transport/Link.h"

namespace veloria::net {

// Links over TCP, plain or with TLS. The host has to be a literal address.
std::shared_ptr<Link> OpenTcpLink(Loop& loop, const LinkTarget& target, LinkOwner& owner);
std::unique_ptr<Listener> ListenForTcpLinks(Loop& loop, const ListenOptions& options, Accept accept);

}  // namespace veloria::net
