/*
 * A page can't simulate the network, so the constructor throws Error and the empty methods below
 * never have an object to act on.
 */
#include "Network.h"
#include "base/Error.h"

namespace veloria {

struct Network::Inside {};

Network::Network(std::string, const std::vector<std::uint16_t>&) { throw Error("a page has no simulated network"); }
Network::~Network() = default;
void Network::Cut() {}
void Network::Stall() {}
void Network::Restore() {}

}  // namespace veloria
