#pragma once

#include <functional>
#include <string>

#include "http/Client.h"

namespace veloria {

// How one attempt of a request ended, whoever carried it. A download's status other than success is an error here.
struct Outcome : http::Reply {
  std::string backend = "Current";
  bool usedFallback = false;
};
using OnOutcome = std::function<void(Outcome)>;

}  // namespace veloria
