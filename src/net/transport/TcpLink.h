#pragma once

#include "net/transport/Link.h"

namespace veloria::net {

// Links over TCP, plain or encrypted. The host must be given as an address in numbers.
std::shared_ptr<Link> OpenTcpLink(Loop& loop, const LinkTarget& target, LinkOwner& owner);
std::unique_ptr<Listener> ListenForTcpLinks(Loop& loop, const ListenOptions& options, Accept accept);

}  // namespace veloria::net
