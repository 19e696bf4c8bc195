#pragma once

#include <map>
#include <string>

#include "base/Json.h"

namespace veloria::server {

// Where the services can be reached. The configuration names them as they are on their standard ports, such as
// "127.0.0.1:8640"; a client gets the real port, and the host by which it reached this machine.
class Addresses {
 public:
  // Adds a server that stands in the configuration under a standard port.
  void AddPort(int standardPort, int port) { ports_[std::to_string(standardPort)] = std::to_string(port); }
  // Adds an address to the line that the program prints when it is ready.
  void AddName(const std::string& name, const std::string& address) { names_.Set(name, address); }

  const Json& Names() const { return names_; }

  // `text` with the addresses that hold for a client who sent this "Host".
  std::string Localize(std::string text, const std::string& host) const;

 private:
  std::map<std::string, std::string> ports_;
  Json names_;
};

}  // namespace veloria::server
