#pragma once

#include "server/http/Message.h"

namespace veloria::server {

// Whether a browser has sent this request for a page of somebody else, which could otherwise use this machine's
// services through the player's browser. Whoever follows a link to a page here comes by themselves; a form that
// somebody else's page sends doesn't.
bool IsForForeignPage(const HttpRequest& request);

}  // namespace veloria::server
