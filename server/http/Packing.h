#pragma once

#include "server/http/Message.h"

namespace veloria::server {

// Packs the body of an answer for a client who can unpack it, since many links are weak. What is short gains nothing,
// and files are packed in their own ways.
void PackAnswer(const HttpRequest& request, HttpResponse& response);

}  // namespace veloria::server
