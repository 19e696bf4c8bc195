#pragma once

#include <stdexcept>
#include <string>

namespace veloria {

// What went wrong, in words a developer can act on: a dead reference, a missing key, an unreadable number.
class Error : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

}  // namespace veloria
