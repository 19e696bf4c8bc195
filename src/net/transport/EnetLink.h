#pragma once

#include <algorithm>
#include <chrono>

#include "net/transport/Link.h"

namespace veloria::net {

// These functions make connections over the ENet protocol. ENet delivers every message here, including those that were
// sent as unreliable.
std::shared_ptr<Link> OpenEnetLink(Loop& loop, const LinkTarget& target, LinkOwner& owner);
std::unique_ptr<Listener> ListenForEnetLinks(Loop& loop, const ListenOptions& options, Accept accept);

// How long a UDP connection waits before it sends and receives again. At most 50 ms, even if the server's configuration
// asks for more.
inline std::chrono::milliseconds PassInterval(int passesPerSecond) {
  return std::chrono::milliseconds(1000 / std::clamp(passesPerSecond, 20, 1000));
}

}  // namespace veloria::net
