#pragma once

#include "server/Core.h"
#include "server/http/Message.h"

namespace veloria::server {

// The web page to which an invitation leads: it opens the game, which then knows who has invited.
HttpResponse ReferralPage(Core& core, const std::string& path, const HttpRequest& request);

}  // namespace veloria::server
