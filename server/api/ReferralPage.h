#pragma once

#include "server/Core.h"
#include "server/http/Message.h"

namespace veloria::server {

// The web page to which an invitation leads: it opens the game, which then knows who has invited the player. `services`
// is the address by which the reader has come.
HttpResponse ReferralPage(Core& core, const std::string& path, const HttpRequest& request, const std::string& services);

}  // namespace veloria::server
