#pragma once

#include "base/Words.h"
#include "server/Core.h"
#include "server/http/Message.h"

namespace veloria::server::push {

void Prepare(Core& core);

// Leaves a notification for a player, which is kept for a day, or, if it calls them to a table, for as long as the
// table waits for them. `properties` tell the game what to do with it.
void Send(Core& core, const std::string& player, const Words& title, const Words& text, Json properties);

// Answers devices, which register, and then ask again and again for new notifications. A request with the id of the
// last notification that was received removes this one and those before it.
HttpResponse Answer(Core& core, const std::string& path, const HttpRequest& request);

}  // namespace veloria::server::push
