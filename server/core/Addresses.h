#pragma once

#include <map>
#include <string>

#include "base/Json.h"

namespace veloria::server {

// Translates the addresses of the game's servers. The configuration names them with their standard ports, such as
// "127.0.0.1:8640"; each client gets the real port, and the host by which it has reached this machine.
class Addresses {
 public:
  // Stores the real port of a server that the configuration names with its standard port.
  void AddPort(int standardPort, int port) { ports_[std::to_string(standardPort)] = std::to_string(port); }
  // Adds a server's address to the line that the program prints when it is ready.
  void AddName(const std::string& name, const std::string& address) { names_.Set(name, address); }

  const Json& Names() const { return names_; }

  // Replaces the addresses in a text by those that are right for a client whose request had this "Host" header.
  std::string Localize(std::string text, const std::string& host) const;

 private:
  std::map<std::string, std::string> ports_;
  Json names_;
};

}  // namespace veloria::server
