#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "net/Loop.h"

namespace veloria {

// One person's way to the services: an address of his own on this machine, from which everything is handed on. Cut, it
// ends all connections and takes no new ones, as a network that is lost. Stalled, it takes everything and brings
// nothing; what was said meanwhile is lost with its connections.
class Network {
 public:
  // `address` is one of 127.*; the ports are those of the services. Throws Error when it is taken.
  Network(std::string address, const std::vector<std::uint16_t>& ports);
  ~Network();

  void Cut();
  void Stall();
  void Restore();

 private:
  struct Inside;
  const std::string address_;
  const std::set<std::uint16_t> ports_;  // one for streams and one for datagrams may have the same number
  net::Loop loop_;
  std::unique_ptr<Inside> inside_;
};

}  // namespace veloria
