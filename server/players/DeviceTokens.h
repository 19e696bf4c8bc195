#pragma once

#include <string>

#include "server/Core.h"

namespace veloria::server::players {

// Tokens of the services beside the game's own interface, such as "files". Nothing is stored: a token carries player
// and end, and its signature holds only as long as the player keeps the device.

// Checks a registration {"client_id", "device_id", "expired_at" in days} and returns the token for it.
std::string RegisterDevice(Core& core, const std::string& service, const Json& registration);

// The player whom a token belongs to; a refusal when it doesn't hold.
std::string OfDeviceToken(Core& core, const std::string& service, const std::string& token);

}  // namespace veloria::server::players
