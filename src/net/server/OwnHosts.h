#pragma once

#include <string>
#include <vector>

namespace veloria::net {

// The IPv4 addresses by which other machines reach this one, those of its own network cards first: behind the others
// are most often containers, virtual machines or a tunnel.
std::vector<std::string> OwnAddresses();

// The names by which they may know it: its own, and the one that it has in a local network.
std::vector<std::string> OwnNames();

}  // namespace veloria::net
