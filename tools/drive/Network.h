#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "net/transport/Loop.h"

namespace veloria {

// Simulates the network between one player and the server, so that tests can break it. It has an address of its own on
// this machine, and passes on everything that comes there. `Cut` ends all connections and refuses new ones. `Stall`
// accepts everything but delivers nothing; what is sent in the meantime is lost.
class Network {
 public:
  // `address` is one of this machine's local addresses, which begin with 127; `ports` are those of the server. Throws
  // Error if another program uses the address.
  Network(std::string address, const std::vector<std::uint16_t>& ports);
  ~Network();

  void Cut();
  void Stall();
  void Restore();

 private:
  struct Inside;
  const std::string address_;
  // The server's ports that the simulated network passes on, each for TCP and for UDP.
  const std::set<std::uint16_t> ports_;
  net::Loop loop_;
  std::unique_ptr<Inside> inside_;
};

}  // namespace veloria
