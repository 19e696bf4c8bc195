#include "net/server/OwnHosts.h"

namespace veloria::net {

// Nobody reaches a page from outside.
std::vector<std::string> OwnAddresses() { return {}; }
std::vector<std::string> OwnNames() { return {}; }

}  // namespace veloria::net
