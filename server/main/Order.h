#pragma once

#include <string>

#include "server/Services.h"

namespace veloria::server {

// What the owner wants from services that run already, such as "ban" with a player's id.
struct Order {
  std::string name;
  std::string player;
};

// Passes an order on to the services that run with this data folder, and shows their answer. Returns the program's
// status.
int Give(const Order& order, const Options& options);

}  // namespace veloria::server
