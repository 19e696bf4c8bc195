#pragma once

#include <functional>
#include <string>

#include "net/transport/Loop.h"

namespace veloria::net {

// Finds the numeric address of a host and reports it on the network loop's thread. The address is empty if none was
// found. Destroying the search cancels it. The search runs on a thread of its own, because the system may take long to
// answer.
class HostSearch {
 public:
  HostSearch(Loop& loop, const std::string& host, std::function<void(const std::string& address)> found);

 private:
  struct Result;
  std::shared_ptr<Result> result_;
  Timer look_;
};

}  // namespace veloria::net
