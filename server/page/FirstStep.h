#pragma once

#include "server/http/Message.h"

namespace veloria::server {

// Whether the game's page works over this connection: it has to be encrypted, unless it stays on this machine.
bool IsSafeFor(const HttpRequest& request);

// The page that leads guests from http:// to the encrypted page of the game. It prefers a name of this machine that the
// guest's network knows, since an account in a browser belongs to the address: first the public one for which an
// authority has signed this certificate, if there is any. The page also says how to go on when the browser doesn't
// trust this machine yet.
HttpResponse FirstStep(const std::string& certificate, const HttpRequest& request);

}  // namespace veloria::server
