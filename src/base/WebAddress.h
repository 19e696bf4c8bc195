#pragma once

#include <string_view>

namespace veloria {

// Whether an address leads into the web. Those that come from outside may lead to files or programs as well.
inline bool IsWebAddress(std::string_view address) {
  return address.starts_with("https://") || address.starts_with("http://");
}

}  // namespace veloria
