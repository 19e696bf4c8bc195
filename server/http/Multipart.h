#pragma once

#include <map>
#include <string>

#include "server/http/Message.h"

namespace veloria::server {

// The parts of a "multipart/form-data" request by their names; empty when the request is of another kind or damaged.
std::map<std::string, std::string> ReadMultipart(const HttpRequest& request);

}  // namespace veloria::server
