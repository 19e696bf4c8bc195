#pragma once

#include <string>

#include "net/Loop.h"

namespace veloria::net {

// Finds the address of a host in numbers and tells it on the loop's thread. The address is empty if there is none.
// Destroying the search cancels it. Because the system may take long to answer, it is asked on a thread that nobody
// waits for.
class HostSearch {
 public:
  HostSearch(Loop& loop, const std::string& host, std::function<void(const std::string& address)> found);

 private:
  struct Result;
  std::shared_ptr<Result> result_;
  Timer look_;
};

}  // namespace veloria::net
