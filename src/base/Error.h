#pragma once

#include <stdexcept>
#include <string>

namespace veloria {

// An exception whose message tells a developer what to repair, such as a missing key or an unreadable number.
class Error : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

}  // namespace veloria
