#include "net/transport/DatagramKey.h"

namespace veloria::net {

// A page has no datagrams, so it never encrypts any.
DatagramKey::DatagramKey(const std::string&, Side side) : side_(side) {}

}  // namespace veloria::net
