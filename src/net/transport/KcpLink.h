#pragma once

#include "net/transport/Link.h"

namespace veloria::net {

// These functions make connections over the KCP protocol. They have a second channel, without KCP, for messages that
// may get lost.
std::shared_ptr<Link> OpenKcpLink(Loop& loop, const LinkTarget& target, LinkOwner& owner);
std::unique_ptr<Listener> ListenForKcpLinks(Loop& loop, const ListenOptions& options, Accept accept);

}  // namespace veloria::net
