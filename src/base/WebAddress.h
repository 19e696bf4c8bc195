#pragma once

#include <string>
#include <string_view>

namespace veloria {

// Whether an address leads into the web. Those that come from outside may lead to files or programs as well.
inline bool IsWebAddress(std::string_view address) {
  return address.starts_with("https://") || address.starts_with("http://");
}

// The machine that an address names, in small letters. It may stand there alone.
std::string HostOf(std::string_view address);

// Whether such an address leads to this machine or to one in the same network, as far as can be seen from it. A proxy
// can't reach the services there, and would see the player's token.
bool IsInOwnNetwork(std::string_view address);

}  // namespace veloria
