#pragma once

#include <string>

#include "net/Loop.h"

namespace veloria::net {

// Finds the literal address of a host and tells it on the loop's thread, an empty one when there is none. Destroying
// the search calls it off. The system may take its time, so it is asked on a thread that nobody ever waits for.
class HostSearch {
 public:
  HostSearch(Loop& loop, const std::string& host, std::function<void(const std::string& address)> found);

 private:
  struct Result;
  std::shared_ptr<Result> result_;
  Timer look_;
};

}  // namespace veloria::net
