#pragma once

#include <string_view>

#include "base/Error.h"
#include "server/http/Message.h"

namespace veloria::server {

// Thrown when the address line of a request can't be read.
class BadTarget : public Error {
 public:
  using Error::Error;
};

// Reads path and query of an address such as "/api/profile/?client_id=v12" into the request.
void ReadTarget(std::string_view target, HttpRequest& request);

}  // namespace veloria::server
