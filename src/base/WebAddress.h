#pragma once

#include <string_view>

namespace veloria {

// Whether an address leads into the web. Those that come from outside may lead to files or programs as well.
inline bool IsWebAddress(std::string_view address) {
  return address.starts_with("https://") || address.starts_with("http://");
}

// Whether such an address leads to this machine itself. A proxy can't reach its services, and would see the player's
// token.
inline bool IsOnThisMachine(std::string_view address) {
  if (!IsWebAddress(address)) return false;
  const std::string_view host = address.substr(address.find("://") + 3);
  return host.starts_with("127.") || host.starts_with("localhost") || host.starts_with("[::1]");
}

}  // namespace veloria
