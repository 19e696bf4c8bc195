#pragma once

#include "server/http/Message.h"

namespace veloria::server {

// Whether the game's page works over this connection: it has to be encrypted, unless it stays on this machine.
bool IsSafeFor(const HttpRequest& request);

// The page that leads guests from http:// to the encrypted page of the game. It prefers this machine's name, where the
// guest's network knows it, since an account in a browser belongs to the address. It also says how to go on when the
// browser doesn't trust this machine yet.
HttpResponse FirstStep();

}  // namespace veloria::server
