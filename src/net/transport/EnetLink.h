#pragma once

#include <algorithm>
#include <chrono>

#include "net/transport/Link.h"

namespace veloria::net {

// Links over ENet. Every message is delivered, whichever way it is sent; only the channels differ.
std::shared_ptr<Link> OpenEnetLink(Loop& loop, const LinkTarget& target, LinkOwner& owner);
std::unique_ptr<Listener> ListenForEnetLinks(Loop& loop, const ListenOptions& options, Accept accept);

// Pause between two passes over a datagram transport; the server can only shorten it.
inline std::chrono::milliseconds PassInterval(int passesPerSecond) {
  return std::chrono::milliseconds(1000 / std::clamp(passesPerSecond, 20, 1000));
}

}  // namespace veloria::net
