#pragma once

#include <string>

#include "server/core/Core.h"

namespace veloria::server {

// A pass brings a player's account along to another address of these services, which the browser takes for another
// place. It holds the id of the player's device, which nobody can read in it. Only whoever has got the pass can use it,
// since it is bound to their own address, for two days: players may stop at their browser's warning, and pass that the
// next day.
std::string MakePass(const Core& core, const std::string& device, const std::string& from);

// Gives the id in a pass. Throws Error if the pass isn't valid for this address, or any more.
std::string DeviceOf(const Core& core, const std::string& pass, const std::string& from);

}  // namespace veloria::server
