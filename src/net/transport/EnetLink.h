#pragma once

#include <algorithm>
#include <chrono>

#include "net/transport/Link.h"

namespace veloria::net {

// These functions make connections over the ENet protocol. Every message is delivered, whether it was sent as reliable
// or not; only the ENet channels differ.
std::shared_ptr<Link> OpenEnetLink(Loop& loop, const LinkTarget& target, LinkOwner& owner);
std::unique_ptr<Listener> ListenForEnetLinks(Loop& loop, const ListenOptions& options, Accept accept);

// The pause between two passes in which a UDP transport sends and receives. It is never longer than 50 ms, whatever the
// server's configuration says.
inline std::chrono::milliseconds PassInterval(int passesPerSecond) {
  return std::chrono::milliseconds(1000 / std::clamp(passesPerSecond, 20, 1000));
}

}  // namespace veloria::net
