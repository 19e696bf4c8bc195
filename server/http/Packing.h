#pragma once

#include "server/http/Message.h"

namespace veloria::server {

// Packs the body of an answer if the client can unpack it, since many connections are slow. Short answers and files
// stay as they are; files are already packed in their own ways.
void PackAnswer(const HttpRequest& request, HttpResponse& response);

}  // namespace veloria::server
