#pragma once

#include "server/http/Message.h"

namespace veloria::server {

// Packs the body of an answer by gzip for a client who can unpack it, since many links are weak. False when it stays as
// it is: what is short gains nothing, and files are packed in their own ways.
bool PackAnswer(const HttpRequest& request, HttpResponse& response);

}  // namespace veloria::server
