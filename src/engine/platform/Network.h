#pragma once

#include <string>

namespace veloria {

// Whether the server with this name may be reachable: a network is running, or the server is this machine. Asking this
// sends nothing.
bool HasNetworkTo(const std::string& host);

}  // namespace veloria
