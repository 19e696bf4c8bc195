#pragma once

#include <string>

#include "base/Error.h"

namespace veloria::server {

// Thrown when the server refuses a request. The request then changes nothing, and the game gets an HTTP status and a
// short text that names the reason.
class Refusal : public Error {
 public:
  Refusal(int code, const std::string& word) : Error(word), status(code) {}
  const int status;
};

}  // namespace veloria::server
