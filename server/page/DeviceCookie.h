#pragma once

#include "server/core/Core.h"
#include "server/http/Message.h"

namespace veloria::server {

// Gives a browser back what opens the player's account: the id of its device. Browsers forget what a page has kept when
// nobody opens it for a while, but not a cookie of the host. A request with an id in its body renews this cookie; one
// without a body gets the id. The answer to an id is a pass for the host's other addresses.
HttpResponse DeviceCookie(const Core& core, const HttpRequest& request);

// Leads a browser that comes by a pass to the game, with a cookie that opens the same account there.
HttpResponse ComeByPass(const Core& core, const std::string& pass, const HttpRequest& request);

}  // namespace veloria::server
