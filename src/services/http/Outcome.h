#pragma once

#include <functional>
#include <string>

#include "http/Client.h"

namespace veloria {

// The result of one attempt to send a request, whichever library has sent it. For a download, every status except a
// success is an error.
struct Outcome : http::Reply {
  std::string backend = "Current";
  bool usedFallback = false;
};
using OnOutcome = std::function<void(Outcome)>;

}  // namespace veloria
