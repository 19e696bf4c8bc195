#pragma once

#include <algorithm>
#include <chrono>

#include "net/transport/Link.h"

namespace veloria::net {

// Links over ENet. Every message is delivered, reliable or not; only the channels differ.
std::shared_ptr<Link> OpenEnetLink(Loop& loop, const LinkTarget& target, LinkOwner& owner);
std::unique_ptr<Listener> ListenForEnetLinks(Loop& loop, const ListenOptions& options, Accept accept);

// The pause between two passes over a datagram transport. The server can make it shorter, but not longer than this.
inline std::chrono::milliseconds PassInterval(int passesPerSecond) {
  return std::chrono::milliseconds(1000 / std::clamp(passesPerSecond, 20, 1000));
}

}  // namespace veloria::net
