#pragma once

#include "base/Words.h"
#include "server/Core.h"
#include "server/http/Message.h"

namespace veloria::server::push {

void Prepare(Core& core);

// Leaves a notification for a player, who fetches it within the day, but a call to a table only while that waits for
// him. `properties` tell the game what to do with it.
void Send(Core& core, const std::string& player, const Words& title, const Words& text, Json properties);

// The side of the devices: they register, and then ask again and again for what is new. Asking with the id of the last
// notification received removes it and those before it.
HttpResponse Answer(Core& core, const std::string& path, const HttpRequest& request);

}  // namespace veloria::server::push
