#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "net/Loop.h"

namespace veloria {

// A simulated network between a player and the services. It has an address of its own on this machine, from which
// everything is passed on. When it is cut, it ends all connections and takes no new ones. When it is stalled, it
// accepts everything and delivers nothing; what was sent meanwhile is lost together with its connections.
class Network {
 public:
  // `address` is one of 127.*; the ports are those of the services. Throws Error when the address is taken.
  Network(std::string address, const std::vector<std::uint16_t>& ports);
  ~Network();

  void Cut();
  void Stall();
  void Restore();

 private:
  struct Inside;
  const std::string address_;
  const std::set<std::uint16_t> ports_;  // the ports of the services; the same number may be used for TCP and UDP
  net::Loop loop_;
  std::unique_ptr<Inside> inside_;
};

}  // namespace veloria
