#pragma once

#include <stdexcept>
#include <string>

namespace veloria {

// Says what went wrong in words on which a developer can act: a dead reference, a missing key, an unreadable number.
class Error : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

}  // namespace veloria
