#include "net/transport/HostSearch.h"

namespace veloria::net {

// The browser finds hosts by itself.
struct HostSearch::Result {};

HostSearch::HostSearch(Loop& loop, const std::string& host, std::function<void(const std::string&)> found)
    : look_(loop, [host, found = std::move(found)] { found(host); }) {
  look_.Once(std::chrono::milliseconds(0));
}

}  // namespace veloria::net
