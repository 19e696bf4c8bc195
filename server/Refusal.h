#pragma once

#include <string>

#include "base/Error.h"

namespace veloria::server {

// Thrown by handlers: the request changes nothing, and fails with an HTTP status and a word that the game knows.
class Refusal : public Error {
 public:
  Refusal(int code, const std::string& word) : Error(word), status(code) {}
  const int status;
};

}  // namespace veloria::server
