#pragma once

#include "server/core/Core.h"
#include "server/http/Message.h"

namespace veloria::server {

// Makes the web page to which an invitation link leads. It opens the game, and tells the game who has invited the
// player. `services` is the server's address as the reader's browser has used it.
HttpResponse ReferralPage(Core& core, const std::string& path, const HttpRequest& request, const std::string& services);

}  // namespace veloria::server
