#pragma once

#include "server/http/Message.h"

namespace veloria::server {

// Whether the game's page opens over this connection. If that isn't encrypted, the page does so itself, which only
// serves in the player's own network: a name there ends with ".local", and any other one could belong to a foreign
// page.
bool OpensGame(const HttpRequest& request);

// The names by which this machine's own network may know it.
std::vector<std::string> NamesHere();

// The page that leads guests from http:// to the encrypted page of the game. It prefers a name of this machine that the
// guest's network knows, since an account in a browser belongs to the address: first the public one for which an
// authority has signed this certificate, if there is any. The page also says how to go on when the browser doesn't
// trust this machine yet. It lies as secure.html in the folder of the game's page. `host` tells these services from all
// others, which may have the same address in another network.
HttpResponse FirstStep(const std::filesystem::path& folder, const std::string& certificate, const std::string& host,
                       const HttpRequest& request);

}  // namespace veloria::server
