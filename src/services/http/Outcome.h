#pragma once

#include <functional>
#include <string>

#include "net/http/Client.h"

namespace veloria {

// The result of one attempt to send an HTTP request. A download counts as failed unless its HTTP status means success.
struct Outcome : http::Reply {
  std::string backend = "Current";
  bool usedFallback = false;
};
using OnOutcome = std::function<void(Outcome)>;

}  // namespace veloria
