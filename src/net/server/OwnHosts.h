#pragma once

#include <string>
#include <vector>

namespace veloria::net {

// The IPv4 addresses by which other machines reach this one. Those of real network cards come first, because the others
// usually belong to containers, virtual machines or tunnels.
std::vector<std::string> OwnAddresses();

// The names by which other machines may know this one, in small letters: its own name, and the one that it has in a
// local network.
std::vector<std::string> OwnNames();

}  // namespace veloria::net
