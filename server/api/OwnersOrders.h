#pragma once

#include "server/core/Core.h"
#include "server/http/Message.h"

namespace veloria::server {

// What has to stand in the header "x-owner" of an order. Only who can read the services' own files knows it.
std::string OwnersKey(const Secrets& secrets);

// Does what the owner of these services orders from the command line, and answers with a text for their terminal. Path
// and body of the request are those of the order: "reports", or "ban", "unban" and "moderator" with a player's id.
HttpResponse ObeyOwner(Core& core, const std::string& order, const HttpRequest& request);

}  // namespace veloria::server
